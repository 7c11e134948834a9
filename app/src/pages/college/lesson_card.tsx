/** A course or a live lesson in a grid. */

import type { ReactNode } from 'react'
import type { CourseSummary } from '#app/model/course_summary.ts'
import { CourseFigures } from '#app/pages/college/course_figures.tsx'
import styles from '#app/pages/college/lesson_card.module.css'
import { LessonSubtitle, lessonCountText } from '#app/pages/college/lesson_subtitle.tsx'
import { LiveStateWidget } from '#app/pages/college/live_state_widget.tsx'
import { VyImage } from '#packages/plumo_image/index.ts'

interface LessonCardProps {
  lesson: CourseSummary
  onTap: () => void
}

/**
 * Fills the shared card for a course: the number of lessons stands beside the teacher's name, and
 * prices and views go below. If the count is null, the subtitle shows the name alone.
 */
export const CourseCard = (props: LessonCardProps) => (
  <Card {...props} subtitle={lessonCountText(props.lesson)}>
    <CourseFigures course={props.lesson} />
  </Card>
)

/**
 * Uses the same card for a live lesson, with the teacher's position as second fact and the state
 * label in place of the prices.
 */
export const LiveCard = (props: LessonCardProps) => (
  <Card {...props} subtitle={props.lesson.teacherPosition}>
    <span>
      <LiveStateWidget summary={props.lesson} />
    </span>
  </Card>
)

interface CardProps extends LessonCardProps {
  /** The text after the teacher's name. */
  subtitle: string | null
  children: ReactNode
}

/**
 * Holds the common layout, so a change here affects courses and live lessons alike. The cover's
 * frame is drawn even without an address, and the click event is not passed on to onTap.
 */
function Card({
  lesson: { coverUrl, title, teacherNickName },
  onTap,
  subtitle,
  children,
}: CardProps) {
  return (
    <button type="button" className={styles.card} onClick={() => onTap()}>
      <span className={styles.cover}>{coverUrl && <VyImage src={coverUrl} />}</span>
      <span className={styles.body}>
        <b>{title}</b>
        <LessonSubtitle left={teacherNickName} right={subtitle} />
        {children}
      </span>
    </button>
  )
}
