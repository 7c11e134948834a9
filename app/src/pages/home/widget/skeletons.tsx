/** Placeholders for articles and reports that are loading. */

import styles from '#app/pages/home/widget/skeletons.module.css'
import { SkeletonDecoration } from '#app/widgets/skeleton/skeleton.tsx'

/**
 * Two empty shapes, for the lines of text and the picture; their sizes and places come from the
 * style sheet alone.
 */
export const ArticleItemSkeleton = () => (
  <div className={styles.article}>
    <SkeletonDecoration className={styles.lines} />
    <SkeletonDecoration className={styles.picture} />
  </div>
)

/**
 * Has the same build as the article's placeholder, with a title and a wide shape instead. It takes
 * no props.
 */
export const ReportSkeleton = () => (
  <div className={styles.report}>
    <SkeletonDecoration className={styles.title} />
    <SkeletonDecoration className={styles.wide} />
  </div>
)

/** The placeholder of a case. */
export const CaseSkeleton = () => (
  <div className={styles.case}>
    <SkeletonDecoration className={styles.lines} />
    <SkeletonDecoration className={styles.cover} />
  </div>
)
