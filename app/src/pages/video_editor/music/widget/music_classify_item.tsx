/*
 * Draws one song as a row with two separate buttons: one toggles it in the shared preview, the
 * other adds it to the video. The row keeps no playing state of its own but derives it from the
 * preview, so starting another song resets this row without any call to it. The cover and the mark
 * on top of it follow their own state, the picture's loading and the song's download.
 */
import { useState } from 'react'
import { PMProgressWidget } from '#app/components/standard/standard_progress_widget.tsx'
import { settings } from '#app/config/settings.ts'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import type { Music } from '#app/model/music.ts'
import { addMusic, useDownloadProgress } from '#app/pages/video_editor/music/add_music.ts'
import { type MusicPreview, useIsPlaying } from '#app/pages/video_editor/music/music_preview.ts'
import styles from '#app/pages/video_editor/music/widget/music_classify_item.module.css'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { LoadingView } from '#app/widgets/view_state_widget.tsx'
import { VyImage } from '#packages/plumo_image/index.ts'
import { unawaited } from '#toolkit/unawaited.ts'

interface MusicClassifyItemProps {
  readonly music: Music
  readonly preview: MusicPreview
  /** The tab of the list, for the records. */
  readonly tabType?: 'ALL' | 'MY'
  /** Whether the row continues the picture of the header above it. */
  readonly isBelowHeader?: boolean
}

/** A song in a list. A tap plays it, and the button adds it to the video. */
export function MusicClassifyItem(props: MusicClassifyItemProps) {
  // Without a tab, as in the list of a category, the record gets an empty tab type.
  const { music, preview, tabType = '', isBelowHeader = false } = props
  // Compared by address, so two rows with the same address are both marked as playing.
  const isPlaying = useIsPlaying(preview, music)
  // The click is recorded first, so the record does not depend on whether adding the song
  // succeeds. Nothing waits for the result here; the progress reaches the row through StateMark.
  const use = () => {
    Logger.addClickEventLog(LogConstant.kActionClickVideoEditMusicSkuUse, { tab_type: tabType })
    unawaited(addMusic(music), 'adding a song')
  }
  // In the data attributes, false is turned into undefined because React would write it out as the
  // text "false", and the attribute would then be present on every row.
  return (
    <div
      className={styles.row}
      data-playing={isPlaying || undefined}
      data-below-header={isBelowHeader || undefined}
    >
      {isBelowHeader && (
        <img className={styles.ground} src={imgNoX('music_bottom_bg.webp')} alt="" />
      )}
      <button
        type="button"
        className={styles.song}
        aria-pressed={isPlaying}
        onClick={() => preview.toggle(music)}
      >
        <span className={styles.cover}>
          <img className={styles.record} src={imgNoX('editor_music_play_item_bg')} alt="" />
          <Cover key={music.coverUrl} url={music.coverUrl} />
          <StateMark music={music} isPlaying={isPlaying} />
        </span>
        <span className={styles.texts}>
          <span className={styles.name}>{music.name || '占位歌曲名字'}</span>
          <span className={styles.author}>
            {shortened(music.authorName || '占位作者名字')}
            {isPlaying && <img src={imgNoX('music_gif.gif')} alt="" width={12} height={12} />}
          </span>
        </span>
      </button>
      <button type="button" className={styles.use} onClick={use}>
        使用
      </button>
    </div>
  )
}

/**
 * A component of its own, so that a change of the progress renders this mark again and not the
 * whole row.
 */
function StateMark({ music, isPlaying }: { music: Music; isPlaying: boolean }) {
  const progress = useDownloadProgress(music)
  // Compared with null because 0 is a valid progress: a download that has just begun must show the
  // ring. While there is progress, it takes the place of the play or pause icon.
  if (progress !== null) {
    return (
      <PMProgressWidget
        percent={progress}
        backColor="#fff"
        progressColor="#fff"
        radius={20}
        lineWidth={3}
      />
    )
  }
  // The icon stands for what the next tap does, so a playing song shows the pause icon.
  const icon = isPlaying ? 'pause' : 'play'
  return (
    <img
      src={imgNoX(`music_library_icon_${icon}_white_32px_normal@3x`)}
      alt=""
      width={20}
      height={20}
    />
  )
}

/**
 * The row gives this component the address as its key, so another cover starts with both flags
 * false instead of keeping those of the former picture.
 */
function Cover({ url }: { url: string | null }) {
  const [isShown, setShown] = useState(false)
  // Separate from isShown, since an error does not count as shown: the loading view goes away only
  // when the image reports that it has loaded.
  const [isMissing, setMissing] = useState(false)
  return (
    <span className={styles.picture}>
      {!isShown && <LoadingView />}
      {/* Below the song's own cover, which may still come. */}
      {isMissing && <img src={settings.defaultMusicCover} alt="" />}
      <VyImage
        src={url || settings.defaultMusicCover}
        onLoad={() => setShown(true)}
        onError={() => setMissing(true)}
      />
    </span>
  )
}

const kLongestAuthor = 15

/**
 * A name of exactly 15 signs stays whole, while one of 16 becomes its first 15 and three dots.
 */
function shortened(author: string): string {
  // Spreading splits by code points, not by UTF-16 units, so an emoji made of a surrogate pair
  // counts as one and is not cut in half.
  const signs = [...author]
  return signs.length > kLongestAuthor ? `${signs.slice(0, kLongestAuthor).join('')}...` : author
}
