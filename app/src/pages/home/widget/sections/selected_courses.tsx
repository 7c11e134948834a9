/** Recommended courses, two side by side. */

import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { LoggerElementObserver } from '#app/logger/logger_element_observer.tsx'
import type { CourseSummary } from '#app/model/course_summary.ts'
import { CourseCard } from '#app/pages/college/lesson_card.tsx'
import styles from '#app/pages/home/widget/sections/selected_courses.module.css'
import { openCourse } from '#app/routers/college_pages.ts'
import { drawEach } from '#toolkit/draw_each.tsx'

/**
 * Lays the courses out in a grid. The card comes from the college pages; this view adds the
 * observer, the record of the tap and the opening.
 */
export const SelectedCourses = ({ courses }: { courses: readonly CourseSummary[] }) => (
  <div className={styles.grid}>
    {drawEach(courses, (course, index) => {
      // The observer and the click share these facts. A course without a lesson id is recorded
      // with an empty string.
      const facts = { index, courseid: course.lessonId ?? '' }
      const open = () => {
        // The click is recorded before the course opens, so it comes ahead of whatever the course
        // page records.
        Logger.addClickEventLog(LogConstant.kActionGoodCourse, facts)
        openCourse(course)
      }
      return (
        <LoggerElementObserver
          element={LogConstant.kActionGoodCourse}
          storageKey={`home_good_course_widget${index}`}
          params={facts}
        >
          <CourseCard lesson={course} onTap={open} />
        </LoggerElementObserver>
      )
    })}
  </div>
)
