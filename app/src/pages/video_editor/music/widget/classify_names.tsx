import type { Classify } from '#app/pages/video_editor/music/classify.ts'
import styles from '#app/pages/video_editor/music/widget/classify_names.module.css'

/**
 * The English and the Chinese name of a category. The second one has the size of the text around
 * it.
 */
export const ClassifyNames = ({ englishName, name }: Partial<Classify>) => (
  <span className={styles.names}>
    <span className={styles.english} lang="en">
      {englishName}
    </span>
    {name}
  </span>
)
