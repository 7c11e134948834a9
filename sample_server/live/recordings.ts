/** The recordings of live lessons, in parts. A part has either an address or a live id. */

import type { OwnAddress } from '#sample_server/addresses.ts'
import { filmSeconds, topicNames } from '#sample_server/content/lesson_topics.ts'
import { type LiveLesson, liveLessons } from '#sample_server/content/live_lessons.ts'
import { lessonFilm, longClipCover, videoFile } from '#sample_server/content/media.ts'
import { idOf, numberOf } from '#sample_server/ids.ts'

/** The first part is the film of the live stream, the others are films of course lessons. */
function clipOf({ id }: LiveLesson, part: number) {
  const clipId = id * 10 + part
  const topic = part > 0 && topicNames[clipId % topicNames.length]
  return topic
    ? { videoUrl: lessonFilm(topic, clipId), milliseconds: filmSeconds(topic) * 1000 }
    : videoFile(clipId, longClipCover)
}

/** The second part of each lesson has no address: the app must ask the live room for it. */
export const recordedParts = (lesson: LiveLesson) =>
  lesson.chapters.map((name, part) => {
    const { videoUrl, milliseconds } = clipOf(lesson, part)
    const hasAddress = part !== 1
    return {
      videoUrl,
      name,
      liveId: hasAddress ? '' : `${idOf(lesson.id)}:${part}`,
      backAddress: hasAddress ? videoUrl : '',
      videoDuration: milliseconds,
      pptImages: [] as string[],
    }
  })

export function recordingOf(liveId: string): OwnAddress | undefined {
  const [lessonId, number] = liveId.split(':')
  const lesson = liveLessons.find(({ id }) => id === numberOf(lessonId))
  const part = Number(number)
  return lesson && part in lesson.chapters ? clipOf(lesson, part).videoUrl : undefined
}
