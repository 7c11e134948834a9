/*
 * Fills the loading state of a video grid with eight identical card placeholders, announced to
 * screen readers as a single progress bar.
 */
import { TileCardSkeleton } from '#app/widgets/skeleton/tile_card_skeleton.tsx'
import styles from '#app/widgets/skeleton/waterfall_skeleton.module.css'

const cards = Array.from({ length: 8 }, (_, card) => card)

/** A placeholder for two columns of videos. */
export const WaterfallSkeleton = () => (
  <div className={styles.waterfall} role="progressbar" aria-label="加载中">
    {cards.map((card) => (
      <TileCardSkeleton key={card} />
    ))}
  </div>
)
