/** Courses worth taking, two side by side. */

import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { LoggerElementObserver } from '#app/logger/logger_element_observer.tsx'
import type { CourseSummary } from '#app/model/course_summary.ts'
import { CourseCard } from '#app/pages/college/course_card.tsx'
import styles from '#app/pages/home/widget/sections/selected_courses.module.css'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export const SelectedCourses = ({ courses }: { courses: readonly CourseSummary[] }) => (
  <div className={styles.grid}>
    {courses.map((course, index) => {
      const lessonId = course.lessonId ?? ''
      const facts = { index, courseid: lessonId }
      const open = () => {
        Logger.addClickEventLog(LogConstant.kActionGoodCourse, facts)
        const opening = appNavigator.pushNamed('plumo://dock/college/courseDetail', { lessonId })
        unawaited(opening, 'opening a course')
      }
      return (
        <LoggerElementObserver
          key={course.lessonId ?? index}
          element={LogConstant.kActionGoodCourse}
          storageKey={`home_good_course_widget${index}`}
          params={facts}
        >
          <CourseCard course={course} onTap={open} />
        </LoggerElementObserver>
      )
    })}
  </div>
)
