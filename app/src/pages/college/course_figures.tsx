/*
 * Shows a course's figures in one line, with both prices going through the same formatter so that
 * they read alike, and missing views shown as 0.
 */
import type { CourseSummary } from '#app/model/course_summary.ts'
import styles from '#app/pages/college/course_figures.module.css'
import { img } from '#app/utils/asset_utils.ts'
import { decimalText } from '#toolkit/decimal_text.ts'

/** The price of a course, its former price, and the number of its views. */
export function CourseFigures({ course }: { course: CourseSummary }) {
  const { originalPrice, realPrice, playTimes } = course
  // The struck-out price needs a known original that differs from the real one: 199 and 99 show
  // both, 99 and 99 show one.
  return (
    <span className={styles.figures}>
      <span className={styles.price}>{priceText(realPrice)}</span>
      {originalPrice !== null && originalPrice !== realPrice && <s>{priceText(originalPrice)}</s>}
      <span className={styles.views}>
        <img src={img('ic_views')} alt="播放" width={8} height={8} />
        {playTimes ?? 0}
      </span>
    </span>
  )
}

/**
 * Keeps an unknown price apart from a price of zero: null gives no text, 0 gives 免费, and other
 * amounts follow the currency sign.
 */
function priceText(price: number | null): string {
  if (price === null) return ''
  return price === 0 ? '免费' : `¥ ${decimalText(price)}`
}
