/** The college: its home, and its recorded courses with their details. */

import { type Call, type Endpoints, numberField, Refusal } from '#sample_server/calls.ts'
import {
  categories,
  courseSummary,
  courses,
  type Lesson,
  lessonContent,
  lessonIntro,
} from '#sample_server/content/lessons.ts'
import { liveLessons } from '#sample_server/content/live_lessons.ts'
import { liveSummary } from '#sample_server/endpoints/live_lessons.ts'
import { cursorPage } from '#sample_server/paging.ts'

export const academyEndpoints: Endpoints = {
  '/rest/vista/studio/academy/home': (call) => {
    const group = (category: { categoryId: number }, lessonList: readonly object[]) => ({
      category: { ...category, promotionType: 1 },
      lessonList: lessonList.slice(0, 4),
    })
    const ofCategory = ({ categoryId }: { categoryId: number }) =>
      courses.filter((course) => course.categoryId === categoryId).map(courseSummary)
    return {
      bannerList: [],
      orderConfig: [
        { key: 'live', display: true },
        { key: 'autority', display: true },
        { key: 'industrySelection', display: true },
      ],
      industrySelection: group(
        categories.industrySelection,
        ofCategory(categories.industrySelection),
      ),
      autority: group(categories.autority, ofCategory(categories.autority)),
      live: group(
        categories.live,
        liveLessons.map((lesson) => liveSummary(call, lesson)),
      ),
    }
  },

  '/rest/vista/studio/academy/lesson/list': (call) => {
    const categoryId = numberField(call, 'categoryId')
    const { items, ...page } = cursorPage(
      call,
      courses.filter((course) => course.categoryId === categoryId),
    )
    return { dataList: { lessonList: items.map(courseSummary) }, ...page }
  },

  '/rest/vista/studio/academy/lesson/detail': (call) => {
    const course = find(call)
    return {
      title: course.title,
      lessonIntro: lessonIntro(course),
      lessonContent: lessonContent(course),
    }
  },
}

function find(call: Call): Lesson {
  const lessonId = numberField(call, 'lessonId')
  const lesson = courses.find(({ id }) => id === lessonId)
  if (!lesson) throw new Refusal(404, '课程不存在')
  return lesson
}
