/** Shows one photo or clip of the album before the user chooses it. */

import { type CSSProperties, useEffect, useState } from 'react'
import { PMPressButton } from '#app/components/standard/standard_button_widget.tsx'
import { PhotoPickType } from '#app/pages/media/photo_pick_options.ts'
import { isVerticalChosen } from '#app/pages/photo/chosen_scale.ts'
import styles from '#app/pages/photo/photo_preview.module.css'
import { img, imgNoX } from '#app/utils/asset_utils.ts'
import { kUnplayable, reasonText } from '#app/utils/failure_text.ts'
import { aspectRatioOf, BQVideoPlayer } from '#packages/bq_video_player/index.ts'
import { VideoTexture } from '#packages/bq_video_player_ui/index.ts'
import { openTrackAsset } from '#packages/bq_video_render/index.ts'
import { filmType } from '#packages/plumo_album/index.ts'
import { files } from '#platform/files.ts'
import { failureOf } from '#platform/media_failure.ts'
import type { Media } from '#proto/gen/media_pb.js'
import { useDarkTop } from '#toolkit/dark_top.ts'
import { formatMilliseconds } from '#toolkit/format_milliseconds.ts'
import { useRoute } from '#toolkit/navigator/use_route.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * Plays a clip through a player and shows any other media as an image, with one button to choose
 * it and one to leave. The result travels through the route's close: choosing hands back the media
 * object that came in, and leaving hands back nothing, which PickActions takes as a cancel. If the
 * picture or clip fails, a line of text replaces it while both buttons stay in place.
 */
interface PhotoPreviewProps {
  media?: Media
  /** Whether the photo or clip is not picked yet. */
  needShowAdd?: boolean
  pickType?: PhotoPickType
}

/** Closes with the photo or clip if the user picks it. */
export default function PhotoPreview({ media, needShowAdd = false, pickType }: PhotoPreviewProps) {
  const { close } = useRoute()
  useDarkTop()
  const choose = () => close(media)
  // In these two modes the button shows a ring for an unpicked item and a tick for a picked one.
  // Choosing a picked item closes with its media as well; PickActions then removes the pick,
  // unless its picker is a single one or for a template.
  const picksSeveral =
    pickType === PhotoPickType.MICRO_MOVIE || pickType === PhotoPickType.EDIT_VIDEO
  return (
    <div className={styles.page}>
      {media?.type === filmType && <Clip media={media} />}
      {media && media.type !== filmType && <Photo path={media.path} />}
      <div className={styles.bar}>
        {picksSeveral ? (
          <button type="button" className={styles.mark} onClick={choose}>
            {needShowAdd ? (
              <span className={styles.ring} />
            ) : (
              <img src={imgNoX('ic_choice')} alt="" />
            )}
            选择
          </button>
        ) : (
          <PMPressButton
            className={styles.choose}
            backColor="var(--color-blue)"
            borderRadius={20}
            width={100}
            height={40}
            onPressed={choose}
          >
            选择
          </PMPressButton>
        )}
      </div>
      <button type="button" className={styles.close} aria-label="关闭" onClick={() => close()}>
        <img src={img('btn_close_normal')} alt="" />
      </button>
    </div>
  )
}

function Photo({ path }: { path: string }) {
  const [isBroken, setBroken] = useState(false)
  // The initializer runs once, so the address stays the same when a later render follows.
  const [src] = useState(() => files.latestUrl(path))
  if (isBroken) return <p className={styles.broken}>照片无法显示</p>
  return (
    <img
      className={styles.photo}
      data-vertical={isVerticalChosen() || undefined}
      src={src}
      alt=""
      onError={() => setBroken(true)}
    />
  )
}

/** Plays the clip once. */
function Clip({ media }: { media: Media }) {
  // One player lives as long as the mounted clip; the effect below opens it and closes it again.
  const [player] = useState(() => new BQVideoPlayer({ url: media.path }))
  const value = useNotifier(player.value)
  const [reason, setReason] = useState<string>()
  useEffect(() => {
    unawaited(player.open(), 'opening a clip')
    player.play()
    // Without a decoder for the pictures, the player would play only the sound, and report no error.
    openTrackAsset(media.path).catch((error) => {
      // Only a failure that has a text stops the player. Without one, the reason stays undefined
      // and the clip goes on playing.
      const text = reasonText(failureOf(error))
      if (text) player.close()
      setReason(text)
    })
    return () => player.close()
  }, [player, media])
  // The reason found by openTrackAsset wins, as it is more precise than the general text used for
  // an error code of the player.
  const failure = reason ?? (value.errorCode === null ? undefined : kUnplayable)
  if (failure) return <p className={styles.broken}>{failure}</p>
  // The cast is needed because CSSProperties does not know custom properties such as this one.
  const shape = { '--aspect-ratio': aspectRatioOf(value) } as CSSProperties
  return (
    <div className={styles.clip}>
      <div className={styles.picture} style={shape}>
        <VideoTexture player={player} />
      </div>
      <span>
        {formatMilliseconds(value.position)}/{formatMilliseconds(Number(media.duration))}
      </span>
    </div>
  )
}
