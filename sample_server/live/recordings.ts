/** What was recorded of live lessons, in parts: a part is known by its address or by a live id. */

import type { OwnAddress } from '#sample_server/addresses.ts'
import type { LiveLesson } from '#sample_server/content/live_lessons.ts'
import { longClipCover, videoFile } from '#sample_server/content/media.ts'

const clipOf = (lesson: LiveLesson, part: number) => videoFile(lesson.id * 10 + part, longClipCover)

/** The second part of each lesson has to be asked for in its live room. */
export const recordedParts = (lesson: LiveLesson) =>
  lesson.chapters.map((name, part) => {
    const { videoUrl, milliseconds } = clipOf(lesson, part)
    const hasAddress = part !== 1
    return {
      videoUrl,
      name,
      liveId: hasAddress ? '' : `${lesson.id}:${part}`,
      backAddress: hasAddress ? videoUrl : '',
      videoDuration: milliseconds,
      pptImages: [] as string[],
    }
  })

export function recordingOf(
  liveId: string,
  lessons: readonly LiveLesson[],
): OwnAddress | undefined {
  const [lessonId, part] = liveId.split(':').map(Number)
  const lesson = lessons.find(({ id }) => id === lessonId)
  return lesson && part !== undefined && part in lesson.chapters
    ? clipOf(lesson, part).videoUrl
    : undefined
}
