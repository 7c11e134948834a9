import { readCourseSummary } from '#app/model/course_summary.ts'
import { flag, id, int, type JsonMap, list, object, text } from '#toolkit/json_reader.ts'

/** The home of the college: groups of courses, each under the key by which the order names it. */
export type CollegeHomeData = Readonly<ReturnType<typeof readCollegeHomeData>>
export type CourseCategory = Readonly<ReturnType<typeof readCourseCategory>>

export const readCollegeHomeData = (map: JsonMap) => ({
  bannerList: list(map, 'bannerList', readCollegeBanner),
  orderConfig: list(map, 'orderConfig', readGroupConfig),
  industrySelection: object(map, 'industrySelection', readCourseGroup),
  autority: object(map, 'autority', readCourseGroup),
  live: object(map, 'live', readCourseGroup),
})

/** One page of the courses of a category. */
export const readCollegeCourseListData = (map: JsonMap) => ({
  lessonList: object(map, 'dataList', readLessonList),
  /** Where the next page starts; "no_more" after the last one. */
  pcursor: text(map, 'pcursor'),
  count: int(map, 'count'),
})

const readLessonList = (map: JsonMap) => list(map, 'lessonList', readCourseSummary) ?? []

const readCourseGroup = (map: JsonMap) => ({
  lessonList: list(map, 'lessonList', readCourseSummary),
  category: object(map, 'category', readCourseCategory),
})

const readCourseCategory = (map: JsonMap) => ({
  /** 1 chosen for an industry, 2 by well-known teachers, 3 live. */
  categoryId: id(map, 'categoryId'),
  categoryName: text(map, 'categoryName'),
  promotionType: int(map, 'promotionType'),
  promotionName: text(map, 'promotionName'),
})

const readGroupConfig = (map: JsonMap) => ({
  key: text(map, 'key'),
  display: flag(map, 'display'),
})

const readCollegeBanner = (map: JsonMap) => ({
  name: text(map, 'name'),
  coverUrl: text(map, 'coverUrl'),
  forwardUrl: text(map, 'forwardUrl'),
})
