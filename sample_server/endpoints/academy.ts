/** The college: its home, the lists of courses and live lessons, and their details. */

import { type Call, type Endpoints, numberField, Refusal, textField } from '#sample_server/calls.ts'
import {
  categories,
  courseSummary,
  courses,
  type LiveLesson,
  lessonContent,
  lessonIntro,
  liveLessons,
  liveStatus,
} from '#sample_server/content/lessons.ts'
import { coursePicture, longClipCover, streamOf, videoFile } from '#sample_server/content/media.ts'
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
    const course = find(courses, call)
    return {
      title: course.title,
      lessonIntro: lessonIntro(course),
      lessonContent: lessonContent(course),
    }
  },

  '/rest/vista/studio/academy/live/list': (call) => {
    const wanted = textField(call, 'liveStatus').split(',')
    const { items, ...page } = cursorPage(
      call,
      liveLessons.filter((lesson) => wanted.includes(String(liveStatus(lesson)))),
    )
    return { dataList: { lessonList: items.map((lesson) => liveSummary(call, lesson)) }, ...page }
  },

  '/rest/vista/studio/academy/live/detail': (call) => {
    const lesson = find(liveLessons, call)
    return {
      lessonIntro: lessonIntro(lesson),
      lessonContent: {
        contentList: lessonContent(lesson).contentList.map((part) => ({
          ...part,
          backAddress: streamOf(part.videoUrl, 'film'),
        })),
      },
      lessonLiveInfo: {
        bannerUrl: coursePicture(lesson.cover),
        beginTime: lesson.beginTime,
        endTime: lesson.endTime,
        playStatus: 1,
        playTips: '',
        liveStatus: liveStatus(lesson),
        authorId: lesson.teacher.id,
      },
    }
  },

  /** A replay was opened. */
  '/rest/vista/studio/academy/live/inc': (call) => {
    const { lessonViews } = call.world.memory
    const { id } = find(liveLessons, call)
    lessonViews[id] = (lessonViews[id] ?? 0) + 1
    return {}
  },
}

function find<Kind extends { id: number }>(lessons: readonly Kind[], call: Call): Kind {
  const lessonId = numberField(call, 'lessonId')
  const lesson = lessons.find(({ id }) => id === lessonId)
  if (!lesson) throw new Refusal(404, '课程不存在')
  return lesson
}

function liveSummary({ world }: Call, lesson: LiveLesson) {
  const summary = courseSummary(lesson)
  const status = liveStatus(lesson)
  const { videoUrl } = videoFile(lesson.id, longClipCover)
  return {
    ...summary,
    videoUrl: streamOf(videoUrl, status === 2 ? 'live' : 'film'),
    playTimes: summary.playTimes + (world.memory.lessonViews[lesson.id] ?? 0),
    liveStatus: status,
    beginTime: lesson.beginTime,
    endTime: lesson.endTime,
  }
}
