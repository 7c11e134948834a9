import { readLessonIntro } from '#app/model/lesson_intro.ts'
import { int, type JsonMap, list, object, text, texts } from '#toolkit/json_reader.ts'

/** A course: what it is about, and its lessons, each with its film and its slides. */
export type CourseDetailModel = Readonly<ReturnType<typeof readCourseDetailModel>>
export type CourseLesson = Readonly<ReturnType<typeof readCourseLesson>>

export const readCourseDetailModel = (map: JsonMap) => ({
  title: text(map, 'title'),
  lessonIntro: object(map, 'lessonIntro', readLessonIntro),
  lessons: object(map, 'lessonContent', readLessons) ?? [],
})

const readLessons = (map: JsonMap) => list(map, 'contentList', readCourseLesson)

const readCourseLesson = (map: JsonMap) => ({
  videoUrl: text(map, 'videoUrl'),
  name: text(map, 'name'),
  videoDuration: int(map, 'videoDuration'),
  pptImages: texts(map, 'pptImages'),
})
