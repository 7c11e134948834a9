/** A course or a live lesson in a list. */

import type { ReactNode } from 'react'
import type { CourseSummary } from '#app/model/course_summary.ts'
import { CourseFigures } from '#app/pages/college/course_figures.tsx'
import styles from '#app/pages/college/lesson_row.module.css'
import { LessonSubtitle, lessonCountText } from '#app/pages/college/lesson_subtitle.tsx'
import { SkeletonDecoration } from '#app/widgets/skeleton/skeleton.tsx'
import { VyImage } from '#packages/plumo_image/index.ts'

/**
 * The caller supplies the second fact and the content of the last line, which is where courses and
 * live lessons differ.
 */
interface LessonRowProps {
  lesson: CourseSummary
  /** The text after the teacher's name. */
  subtitle: string | null
  onTap: () => void
  children: ReactNode
}

/**
 * Places the texts before the cover and keeps the cover's frame when there is no address, so the
 * texts of neighbouring rows have the same room. The arrow around onTap keeps the click event from
 * reaching it.
 */
export function LessonRow({ lesson, subtitle, onTap, children }: LessonRowProps) {
  const { title, teacherNickName, coverUrl } = lesson
  return (
    <button type="button" className={styles.row} onClick={() => onTap()}>
      <span className={styles.texts}>
        <b>{title}</b>
        <LessonSubtitle left={teacherNickName} right={subtitle} />
        {children}
      </span>
      <span className={styles.cover}>{coverUrl && <VyImage src={coverUrl} />}</span>
    </button>
  )
}

/**
 * The row for a course: its lesson count follows the teacher's name, and its figures form the last
 * line.
 */
export const CourseRow = ({ lesson, onTap }: Pick<LessonRowProps, 'lesson' | 'onTap'>) => (
  <LessonRow lesson={lesson} subtitle={lessonCountText(lesson)} onTap={onTap}>
    <CourseFigures course={lesson} />
  </LessonRow>
)

/**
 * Borrows the row, texts and cover classes of the real row, so a change to those styles also moves
 * the placeholder. It is a div and not a button, as there is nothing to tap yet.
 */
export const CourseRowSkeleton = () => (
  <div className={styles.row}>
    <div className={styles.texts}>
      <SkeletonDecoration className={styles.lines} />
      <SkeletonDecoration className={styles.labels} />
    </div>
    <SkeletonDecoration className={styles.cover} />
  </div>
)
