import type { CourseSummary } from '#app/model/course_summary.ts'
import styles from '#app/pages/college/lesson_subtitle.module.css'

interface LessonSubtitleProps {
  left: string | null
  right: string | null
}

/** Two facts with a thin line between them. */
export const LessonSubtitle = ({ left, right }: LessonSubtitleProps) => (
  <span className={styles.subtitle}>
    <span>{left}</span>
    {right && <span>{right}</span>}
  </span>
)

/** How many lessons a course has, where the server says so. */
export const lessonCountText = ({ lessonCount }: CourseSummary): string | null =>
  lessonCount === null ? null : `共${lessonCount}讲`
