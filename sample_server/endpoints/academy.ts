/** The college: its home, and its recorded courses with their details. */

import { type Endpoints, idField, numberField, Refusal } from '#sample_server/calls.ts'
import {
  categories,
  courseDetail,
  courseSummary,
  courses,
  coursesOf,
} from '#sample_server/content/lessons.ts'
import { liveLessons } from '#sample_server/content/live_lessons.ts'
import { liveSummary } from '#sample_server/endpoints/live_lessons.ts'
import { cursorPage } from '#sample_server/paging.ts'

/**
 * The home shows the first few lessons of each category, and the list pages through one category.
 */
export const academyEndpoints: Endpoints = {
  '/rest/vista/studio/academy/home': (call) => {
    const { industrySelection, autority, live } = categories
    // Cuts to four after the summaries are made, so the order of the source decides what is shown.
    // For `live` these are the lesson that is on, the one about to begin and the next two
    // evenings.
    const group = (category: typeof autority, lessonList: readonly object[]) => ({
      category,
      lessonList: lessonList.slice(0, 4),
    })
    // The keys in `orderConfig` must be the names of the groups beside them.
    return {
      bannerList: [],
      orderConfig: ['live', 'autority', 'industrySelection'].map((key) => ({ key, display: true })),
      industrySelection: group(industrySelection, coursesOf(industrySelection).map(courseSummary)),
      autority: group(autority, coursesOf(autority).map(courseSummary)),
      live: group(
        live,
        liveLessons.map((lesson) => liveSummary(call, lesson)),
      ),
    }
  },

  '/rest/vista/studio/academy/lesson/list': (call) => {
    const category = { categoryId: numberField(call, 'categoryId') }
    // `items` is taken out so that the remaining paging fields can stand next to `dataList` in the
    // answer, while the lessons go inside it.
    const { items, ...page } = cursorPage(call, coursesOf(category))
    return { dataList: { lessonList: items.map(courseSummary) }, ...page }
  },

  '/rest/vista/studio/academy/lesson/detail': (call) => {
    const lessonId = idField(call, 'lessonId')
    const course = courses.find(({ id }) => id === lessonId)
    // An id that is not among the courses is refused here, before `courseDetail` needs a course.
    if (!course) throw new Refusal(404, '课程不存在')
    return courseDetail(course)
  },
}
