/** Live lessons: what is on, what comes and what can be watched again. */

import { type Call, type Endpoints, idField, Refusal, textField } from '#sample_server/calls.ts'
import { courseSummary, lessonIntro } from '#sample_server/content/lessons.ts'
import { type LiveLesson, liveLessons } from '#sample_server/content/live_lessons.ts'
import { coursePicture } from '#sample_server/content/media.ts'
import { idOf } from '#sample_server/ids.ts'
import { recordedParts } from '#sample_server/live/recordings.ts'
import { cursorPage } from '#sample_server/paging.ts'

/** In milliseconds. Viewers hear of a beginning before the details tell of it. */
const detailDelay = 200

export const liveLessonEndpoints: Endpoints = {
  '/rest/vista/studio/academy/live/list': (call) => {
    const { liveRooms } = call.world
    const wanted = textField(call, 'liveStatus').split(',')
    const { items, ...page } = cursorPage(
      call,
      liveLessons.filter((lesson) => wanted.includes(String(liveRooms.statusOf(lesson)))),
    )
    return { dataList: { lessonList: items.map((lesson) => liveSummary(call, lesson)) }, ...page }
  },

  '/rest/vista/studio/academy/live/detail': (call) => {
    const lesson = find(call)
    const { liveRooms } = call.world
    const times = liveRooms.timesOf(lesson)
    const isAnnounced = Date.now() < times.beginTime + detailDelay
    const liveStatus = isAnnounced ? 1 : liveRooms.statusOf(lesson)
    return {
      lessonIntro: lessonIntro(lesson),
      lessonContent: { contentList: liveStatus === 3 ? recordedParts(lesson) : [] },
      lessonLiveInfo: {
        ...times,
        bannerUrl: coursePicture(lesson.id),
        playStatus: lesson.playTips ? 2 : 1,
        playTips: lesson.playTips ?? null,
        liveStatus,
        ...(!lesson.hasLostTeacher && { authorId: idOf(lesson.teacher.id) }),
      },
    }
  },

  /** A replay was opened. */
  '/rest/vista/studio/academy/live/inc': (call) => {
    const { lessonViews } = call.world.memory
    const { id } = find(call)
    lessonViews[id] = (lessonViews[id] ?? 0) + 1
    return {}
  },
}

export function liveSummary(call: Call, lesson: LiveLesson) {
  const { liveRooms } = call.world
  const summary = courseSummary(lesson)
  return {
    ...summary,
    ...liveRooms.timesOf(lesson),
    playTimes: summary.playTimes + (call.world.memory.lessonViews[lesson.id] ?? 0),
    liveStatus: liveRooms.statusOf(lesson),
  }
}

function find(call: Call): LiveLesson {
  const lessonId = idField(call, 'lessonId')
  const lesson = liveLessons.find(({ id }) => id === lessonId)
  if (!lesson) throw new Refusal(404, '课程不存在')
  return lesson
}
