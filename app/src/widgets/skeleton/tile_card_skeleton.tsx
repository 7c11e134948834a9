/** Placeholders for video cards that are loading. */

import { px } from '#app/utils/ui_pixel.ts'
import { SkeletonDecoration } from '#app/widgets/skeleton/skeleton.tsx'
import styles from '#app/widgets/skeleton/tile_card_skeleton.module.css'

/** For the inspiration feed. */
export function TileCardSkeleton() {
  return (
    <div className={styles.card}>
      <div className={styles.avatar} style={{ width: px(60), height: px(60) }} />
    </div>
  )
}

/** For the list of hot videos. */
export const HotVideoTileCardSkeleton = () => <SkeletonDecoration className={styles.hotVideo} />
