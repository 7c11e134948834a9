/** Opens the pages of courses and of live lessons. */

import type { CourseCategory } from '#app/model/college_home_data.ts'
import type { CourseSummary } from '#app/model/course_summary.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { writeJson } from '#toolkit/json_text.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * Arguments are passed as texts, so the id is converted; the course list packs its two values into
 * one JSON text.
 */
export const openCourse = ({ lessonId }: CourseSummary) =>
  open('courseDetail', { lessonId: String(lessonId) })

export const openLiveLesson = ({ lessonId }: CourseSummary) =>
  open('liveDetail', { lessonId: String(lessonId) })

/** All courses of a category. */
export const openCourseList = ({ categoryName, categoryId }: CourseCategory) =>
  open('courseList', { args: writeJson({ categoryName, categoryId }) })

export const openLiveCourseList = () => open('courseLiveList')

/**
 * The promise of the opened page goes to `unawaited` with a label such as "opening courseDetail",
 * so callers get neither its result nor its failure.
 */
function open(page: string, args?: Readonly<Record<string, string>>): void {
  unawaited(appNavigator.pushNamed(`plumo://dock/college/${page}`, args), `opening ${page}`)
}
