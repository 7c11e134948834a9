import { px } from '#app/utils/ui_pixel.ts'
import styles from '#app/widgets/skeleton/tile_card_skeleton.module.css'

/** A placeholder for a video card that is loading. */
export function TileCardSkeleton() {
  return (
    <div className={styles.card}>
      <div className={styles.avatar} style={{ width: px(60), height: px(60) }} />
    </div>
  )
}
