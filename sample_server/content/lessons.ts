/** The college: its teachers, recorded courses in two categories, and what all lessons tell. */

import { firstIndustries } from '#sample_server/content/industries.ts'
import {
  filmSeconds,
  lessonTopics,
  type TopicName,
  topicNames,
} from '#sample_server/content/lesson_topics.ts'
import { coursePicture, lessonFilm, slidePicture, videoFile } from '#sample_server/content/media.ts'
import { steadyCount } from '#sample_server/content/steady.ts'
import { portraitOf } from '#sample_server/content/videos.ts'
import { idOf } from '#sample_server/ids.ts'

/**
 * What a summary and an introduction need. `courseSummary` and `lessonIntro` accept any lesson,
 * whereas `courseDetail` needs the topics of a `Course`.
 */
export interface Lesson {
  readonly id: number
  /**
   * One of the ids in `categories`; `coursesOf` selects by it.
   */
  readonly categoryId: number
  readonly title: string
  readonly teacher: Teacher
  readonly price: Price
  /** The names of its parts. */
  readonly chapters: readonly string[]
}

/** A recorded course. */
interface Course extends Lesson {
  /**
   * Keys of `lessonTopics`, in teaching order. `chapters` is derived from them, one name for each
   * topic, so the two lists have the same length and order.
   */
  readonly topics: readonly TopicName[]
}

/**
 * The app gets the first as `realPrice` and the second as `originalPrice`. Equal numbers mean no
 * reduction.
 */
type Price = readonly [now: number, before: number]

interface Teacher {
  /**
   * Also selects the portrait, through `portraitOf`.
   */
  readonly id: number
  readonly name: string
  readonly position: string
  readonly intro: string
}

/** By their keys in the college's home; "autority" is how the app spells it. */
export const categories = {
  industrySelection: {
    categoryId: 1,
    categoryName: '行业精选',
    promotionType: 1,
    promotionName: '限时免费',
  },
  autority: {
    categoryId: 2,
    categoryName: '名师好课',
    promotionType: 0,
    promotionName: '新课上架',
  },
  live: {
    categoryId: 3,
    categoryName: '直播课堂',
    promotionType: 0,
    promotionName: '每周更新',
  },
}

const teachers: readonly Teacher[] = [
  {
    id: 3101,
    name: '沈知遥',
    position: '短视频导演',
    intro: '拍过两百多条广告短片，擅长用一部手机和一盏灯讲清楚一个产品。',
  },
  {
    id: 3102,
    name: '高远',
    position: '投放优化师',
    intro: '八年信息流投放经验，带过十五个行业的账户，相信数据，也相信评论区。',
  },
  {
    id: 3103,
    name: '许念',
    position: '文案策划',
    intro: '从超市海报写到短视频脚本，喜欢把复杂的卖点改成一句人话。',
  },
  {
    id: 3104,
    name: '罗一鸣',
    position: '剪辑师',
    intro: '每天剪十条素材，最在意的是第三秒有没有人划走。',
  },
]

/**
 * Takes any whole number from 0 up and starts again after the last teacher: with four of them, 5
 * gives the second. A negative number would find nobody, which the cast would hide from the type
 * checker.
 */
export const teacherOf = (number: number) => teachers[number % teachers.length] as Teacher

const free: Price = [0, 0]
const reduced: Price = [19.9, 99]
const full: Price = [99, 99]
/**
 * Costs nothing now but keeps an earlier price to compare with, unlike `free`, where both are 0.
 */
const freeForNow: Price = [0, 59]

/**
 * Each row becomes a course whose id and teacher depend on its place, so new rows belong at the
 * end. The first row takes in all of `topicNames`, but its title states the number of lessons in
 * words; the two have to be kept in step.
 */
const authorityCourses: readonly (readonly [
  title: string,
  price: Price,
  ...topics: TopicName[],
])[] = [
  ['十二课学会拍广告', reduced, ...topicNames],
  ['前三秒怎么留住人', free, 'opening'],
  ['手机拍广告：从开箱到成片', free, 'script', 'light', 'camera', 'editing'],
  ['一个人也能拍的口播视频', full, 'script', 'light', 'sound', 'talking', 'editing'],
  ['写好短视频脚本', freeForNow, 'audience', 'promise', 'script', 'opening'],
  ['看懂投放数据，从这四个指标开始', reduced, 'review', 'opening', 'editing'],
  ['低成本布光：一盏灯就够', free, 'light', 'framing'],
  ['让产品自己说话的特写镜头', free, 'promise', 'light', 'framing', 'camera'],
  ['字幕、音效和节奏', reduced, 'sound', 'editing', 'captions'],
  ['封面点击率翻倍的秘密', free, 'captions'],
  ['素材衰退了怎么办', full, 'review', 'audience', 'promise', 'opening'],
  ['拍好真人测评的细节', free, 'audience', 'talking', 'sound', 'framing'],
  ['剧情类广告的反转设计', reduced, 'script', 'opening', 'editing'],
  ['竖屏构图：把主角放在哪里', free, 'framing', 'camera'],
  ['配乐选得对，完播多一倍', free, 'sound', 'editing'],
  ['从评论区找到下一个选题', freeForNow, 'audience', 'promise'],
  ['十五秒讲完一个故事', free, 'promise', 'script', 'editing'],
  ['让员工出镜不尴尬', free, 'talking', 'sound'],
  ['批量制作素材的工作流程', full, 'script', 'light', 'camera', 'editing', 'captions', 'review'],
  ['转场用得少而准', free, 'camera', 'editing'],
  ['用对比镜头证明效果', free, 'promise', 'framing', 'light'],
  ['新账户冷启动的第一周', reduced, 'audience', 'opening', 'captions', 'review'],
  ['节日营销怎么提前准备', free, 'audience', 'script', 'captions'],
  ['拍摄食物：热气、光泽和声音', free, 'light', 'framing', 'sound'],
  ['复盘一条失败的视频', freeForNow, 'review', 'opening', 'promise'],
]

/**
 * One series for all industries, then the other, so a new industry moves the ids of the second
 * series. `as const` keeps the rows as tuples with exact topic names; as plain arrays they would
 * not fit `toCourse`.
 */
const industryCourses = [
  ...firstIndustries.map(
    ({ name }) =>
      [`${name}行业：爆款素材怎么拍`, freeForNow, 'audience', 'promise', 'opening'] as const,
  ),
  ...firstIndustries.map(
    ({ name }) =>
      [`${name}行业：从零搭建投放账户`, freeForNow, 'audience', 'captions', 'review'] as const,
  ),
]

/**
 * Takes the category first and returns a function for `map`, which supplies row and index. Row 2
 * of category 2 gets id 2003 and teacher 4 % 4 = 0, the first. A category has room for 1000
 * courses; one more would take the first id of the next category.
 */
const toCourse =
  ({ categoryId }: { categoryId: number }) =>
  ([title, price, ...topics]: (typeof authorityCourses)[number], index: number): Course => ({
    id: categoryId * 1000 + index + 1,
    categoryId,
    title,
    teacher: teacherOf(index + categoryId),
    price,
    topics,
    chapters: topics.map((topic) => lessonTopics[topic].name),
  })

export const courses: readonly Course[] = [
  ...industryCourses.map(toCourse(categories.industrySelection)),
  ...authorityCourses.map(toCourse(categories.autority)),
]

/**
 * Empty for `categories.live`, since `courses` is built from the other two categories.
 */
export const coursesOf = ({ categoryId }: { categoryId: number }) =>
  courses.filter((course) => course.categoryId === categoryId)

/**
 * The promotion is left blank here; the labels for it stand in `categories`. The number of lessons
 * comes from `chapters`, so this works for lessons without topics too.
 */
export const courseSummary = (lesson: Lesson) => ({
  lessonId: idOf(lesson.id),
  coverUrl: coursePicture(lesson.id),
  videoUrl: videoFile(lesson.id).videoUrl,
  playTimes: steadyCount(200, 60_000, lesson.id),
  title: lesson.title,
  source: '创意学院',
  lessonCount: lesson.chapters.length,
  originalPrice: lesson.price[1],
  realPrice: lesson.price[0],
  teacherNickName: lesson.teacher.name,
  teacherPosition: lesson.teacher.position,
  promotionType: 0,
  promotionName: '',
  courseType: 1,
})

/** What both kinds of lessons tell about themselves. */
export const lessonIntro = (lesson: Lesson, pictures = [coursePicture(lesson.id)]) => ({
  className: lesson.title,
  teacherHeadUrl: portraitOf(lesson.teacher.id),
  teacherNickName: lesson.teacher.name,
  teacherIntro: `${lesson.teacher.position}。${lesson.teacher.intro}`,
  lessonOutline: `共${lesson.chapters.length}讲：${lesson.chapters.join('、')}。每一讲都有可以照着做的练习。`,
  lessonPics: pictures,
  lessonNotice: '课程可以反复观看，购买后不支持退款。课程内容仅供学习参考，请勿录屏传播。',
})

export function courseDetail(course: Course) {
  // One film for each topic. Its number joins course and place: the second topic of course 2003
  // gets 200301. This stays unique up to 100 topics in a course.
  const contentList = course.topics.map((topic, index) => {
    const { name, slides } = lessonTopics[topic]
    // `filmSeconds` counts in seconds, the app's field in milliseconds.
    return {
      videoUrl: lessonFilm(topic, course.id * 100 + index),
      name,
      videoDuration: filmSeconds(topic) * 1000,
      pptImages: slides.map((_, slide) => slidePicture(topic, slide)),
    }
  })
  // The slides of the whole course in order, of which the first three illustrate the introduction.
  // If there were none, the introduction would get an empty list and not the cover, because a
  // default parameter replaces undefined alone.
  const slides = contentList.flatMap(({ pptImages }) => pptImages)
  return {
    title: course.title,
    lessonIntro: lessonIntro(course, slides.slice(0, 3)),
    lessonContent: { contentList },
  }
}
