import type { Classify } from '#app/pages/video_editor/music/classify.ts'
import styles from '#app/pages/video_editor/music/widget/classify_names.module.css'

/** Both names of a category, the second one as large as the text around them. */
export const ClassifyNames = ({ englishName, name }: Partial<Classify>) => (
  <span className={styles.names}>
    <span className={styles.english} lang="en">
      {englishName}
    </span>
    {name}
  </span>
)
