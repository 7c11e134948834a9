import styles from '#app/pages/analyze/widget/analyze_skeleton.module.css'
import { SkeletonDecoration } from '#app/widgets/skeleton/skeleton.tsx'

/** The placeholder for a material that is loading. */
export const AnalyzeItemSkeleton = () => (
  <div className={styles.row}>
    <SkeletonDecoration className={styles.cover} />
    <div className={styles.facts}>
      <SkeletonDecoration style={{ width: 48 }} />
      <SkeletonDecoration style={{ width: 68 }} />
      <SkeletonDecoration style={{ width: 54 }} />
    </div>
    {[1, 2, 3].map((column) => (
      <div key={column} className={styles.indicator}>
        <SkeletonDecoration />
        <SkeletonDecoration />
      </div>
    ))}
  </div>
)
