import { type JsonMap, text, texts } from '#toolkit/json_reader.ts'

/** The introduction of a course or a live lesson, with its teacher. */
export type LessonIntro = Readonly<ReturnType<typeof readLessonIntro>>

export const readLessonIntro = (map: JsonMap) => ({
  className: text(map, 'className'),
  teacherHeadUrl: text(map, 'teacherHeadUrl'),
  teacherNickName: text(map, 'teacherNickName'),
  teacherIntro: text(map, 'teacherIntro'),
  lessonOutline: text(map, 'lessonOutline'),
  lessonPics: texts(map, 'lessonPics'),
  lessonNotice: text(map, 'lessonNotice'),
})
