/*
 * Draws one live lesson as a row and logs it under an element name that depends on the kind of
 * list. The same name and params go to the click log and to the observer around the row, so both
 * kinds of record can be matched. A tap is logged before the lesson opens.
 */
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { LoggerElementObserver } from '#app/logger/logger_element_observer.tsx'
import type { CourseSummary } from '#app/model/course_summary.ts'
import { LessonRow } from '#app/pages/college/lesson_row.tsx'
import { LiveStateWidget } from '#app/pages/college/live_state_widget.tsx'
import styles from '#app/pages/live/live_cell.module.css'
import type { LiveCourseType } from '#app/pages/live/live_course_list_data_source.ts'
import { openLiveLesson } from '#app/routers/college_pages.ts'

interface LiveCellProps {
  lesson: CourseSummary
  type: LiveCourseType
  index: number
}

/** A live lesson in a list. */
export function LiveCell({ lesson, type, index }: LiveCellProps) {
  const { lessonId } = lesson
  const element =
    type === 'replay'
      ? LogConstant.kPageCourseLiveListReviewCard
      : LogConstant.kPageCourseLiveListCard
  // The index is part of the observer's key too: lesson 7 at index 3 of either list gets
  // live_list_3_7.
  const params = { index, lessonid: lessonId ?? '' }
  const open = () => {
    Logger.addClickEventLog(element, params)
    openLiveLesson(lesson)
  }
  return (
    <LoggerElementObserver
      element={element}
      storageKey={`live_list_${index}_${lessonId ?? ''}`}
      params={params}
    >
      <LessonRow lesson={lesson} subtitle={lesson.teacherPosition} onTap={open}>
        {type === 'replay' ? (
          <span className={styles.views}>{lesson.playTimes ?? 0}观看</span>
        ) : (
          <LiveStateWidget summary={lesson} />
        )}
      </LessonRow>
    </LoggerElementObserver>
  )
}
