/** A video in a list: its cover, its author's portrait, and how often it was played or liked. */

import { imgNoX } from '#app/utils/asset_utils.ts'
import { getCountByWan } from '#app/utils/string_utils.ts'
import { px } from '#app/utils/ui_pixel.ts'
import styles from '#app/widgets/tile_card.module.css'
import { VyImage } from '#packages/plumo_image/index.ts'
import { phoneScreen } from '#toolkit/screen.ts'

interface VideoOfCard {
  coverUrl: string | undefined
  headUrl: string | undefined
  /** Only for those who hear it. */
  title: string | undefined
  /** Nothing is counted where there is none. */
  count?: number | undefined
}

interface TileCardProps extends VideoOfCard {
  /** What is counted: plays, likes or comments. */
  mode?: 'hot' | 'like' | 'comment'
}

const countIcons = { hot: 'play', like: 'like', comment: 'comment' }

/** Fills the height of its place; where that has none, it is as high as the cover wants. */
export function TileCard({ coverUrl, headUrl, title, count, mode = 'hot' }: TileCardProps) {
  const portraitSize = { width: px(60), height: px(60) }
  return (
    <figure className={styles.card} aria-label={title}>
      {coverUrl && <VyImage className={styles.cover} src={coverUrl} />}
      {headUrl ? (
        <VyImage className={styles.portrait} style={portraitSize} src={headUrl} />
      ) : (
        <img
          className={styles.portrait}
          style={portraitSize}
          src={imgNoX('me_icon_placeholder')}
          alt=""
        />
      )}
      {count !== undefined && (
        <span className={styles.count}>
          <img src={imgNoX(`feed_icon_${countIcons[mode]}_count@3x`)} alt="" />
          {getCountByWan(count)}
        </span>
      )}
    </figure>
  )
}

/** Half as wide as the screen, whatever its cover is like. */
export function FixedHeightTileCard(video: VideoOfCard) {
  const width = (phoneScreen.value.width - 2) / 2
  return (
    <div style={{ width, height: (width * 119) / 62 }}>
      <TileCard {...video} />
    </div>
  )
}
