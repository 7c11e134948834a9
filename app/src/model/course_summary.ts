import { id, int, type JsonMap, number, text } from '#toolkit/json_reader.ts'

/** A course or a live lesson, as its card shows it. */
export type CourseSummary = Readonly<ReturnType<typeof readCourseSummary>>

export const readCourseSummary = (map: JsonMap) => ({
  lessonId: id(map, 'lessonId'),
  coverUrl: text(map, 'coverUrl'),
  videoUrl: text(map, 'videoUrl'),
  playTimes: int(map, 'playTimes'),
  title: text(map, 'title'),
  source: text(map, 'source'),
  lessonCount: int(map, 'lessonCount'),
  originalPrice: number(map, 'originalPrice'),
  realPrice: number(map, 'realPrice'),
  teacherNickName: text(map, 'teacherNickName'),
  teacherPosition: text(map, 'teacherPosition'),
  promotionType: int(map, 'promotionType'),
  promotionName: text(map, 'promotionName'),
  courseType: int(map, 'courseType'),
  /** Live lessons only: 1 announced, 2 going on, 3 over. */
  liveStatus: int(map, 'liveStatus'),
  /** Milliseconds since 1970, like the end. */
  beginTime: int(map, 'beginTime'),
  endTime: int(map, 'endTime'),
})
