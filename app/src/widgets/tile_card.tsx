/** A video in a list: its cover, its author's portrait, and how often it was played or liked. */

import type { VideoInfo } from '#app/model/video_info.ts'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { getCountByWan } from '#app/utils/string_utils.ts'
import { px } from '#app/utils/ui_pixel.ts'
import { Portrait } from '#app/widgets/portrait.tsx'
import styles from '#app/widgets/tile_card.module.css'
import { VyImage } from '#packages/plumo_image/index.ts'
import { phoneScreen } from '#toolkit/screen.ts'

interface TileCardProps {
  video: Pick<VideoInfo, 'coverUrl' | 'width' | 'height' | 'headUrl' | 'caption'>
  /** The number on the card; null hides it. */
  count?: number | null
  /** The kind of number: plays, likes or comments. */
  mode?: 'hot' | 'like' | 'comment'
}

const countIcons = { hot: 'play', like: 'like', comment: 'comment' }

/**
 * Fills the height of its parent; if that has none, the cover has the aspect ratio of the video.
 */
export function TileCard({ video, count = null, mode = 'hot' }: TileCardProps) {
  const { coverUrl, width, height, headUrl, caption } = video
  const shape = { aspectRatio: width && height ? `${width} / ${height}` : '9 / 16' }
  return (
    <figure className={styles.card} aria-label={caption ?? undefined}>
      {coverUrl ? (
        <VyImage className={styles.cover} style={shape} src={coverUrl} />
      ) : (
        <span className={styles.cover} style={shape} />
      )}
      <Portrait
        className={styles.portrait}
        style={{ width: px(60), height: px(60) }}
        src={headUrl}
      />
      {count !== null && (
        <span className={styles.count}>
          <img src={imgNoX(`feed_icon_${countIcons[mode]}_count@3x`)} alt="" />
          {getCountByWan(count)}
        </span>
      )}
    </figure>
  )
}

/** Half as wide as the screen, with the same height for all covers. */
export function FixedHeightTileCard(card: Omit<TileCardProps, 'mode'>) {
  const width = (phoneScreen.value.width - 2) / 2
  return (
    <div style={{ width, height: (width * 119) / 62 }}>
      <TileCard {...card} />
    </div>
  )
}
