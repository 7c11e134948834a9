/** The college: its teachers, recorded courses in two categories, and what all lessons tell. */

import { firstIndustries } from '#sample_server/content/industries.ts'
import {
  coursePicture,
  coverCount,
  longClipCover,
  videoFile,
} from '#sample_server/content/media.ts'
import { steadyCount } from '#sample_server/content/steady.ts'
import { portraitOf } from '#sample_server/content/videos.ts'

export interface Lesson {
  readonly id: number
  readonly categoryId: number
  readonly title: string
  readonly cover: number
  readonly teacher: Teacher
  readonly price: number
  readonly chapters: readonly string[]
}

interface Teacher {
  readonly id: number
  readonly name: string
  readonly position: string
  readonly intro: string
}

/** By their keys in the college's home; "autority" is how the app spells it. */
export const categories = {
  industrySelection: { categoryId: 1, categoryName: '行业精选', promotionName: '限时免费' },
  autority: { categoryId: 2, categoryName: '名师好课', promotionName: '新课上架' },
  live: { categoryId: 3, categoryName: '直播课堂', promotionName: '每周更新' },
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

export const teacherOf = (number: number) => teachers[number % teachers.length] as Teacher

export const chaptersOf = (count: number) =>
  [
    '先看清你的观众',
    '准备脚本和道具',
    '现场拍摄演示',
    '剪辑与字幕',
    '封面和标题',
    '投放与复盘',
  ].slice(0, count)

const authorityTitles = [
  '手机拍广告：从开箱到成片',
  '前三秒怎么留住人',
  '一个人也能拍的口播视频',
  '写好短视频脚本的五个步骤',
  '看懂投放数据，从这四个指标开始',
  '低成本布光：一盏灯的三种用法',
  '让产品自己说话的特写镜头',
  '字幕、音效和节奏',
  '封面点击率翻倍的秘密',
  '素材衰退了怎么办',
  '拍好真人测评的七个细节',
  '剧情类广告的反转设计',
  '竖屏构图：把主角放在哪里',
  '配乐选得对，完播多一倍',
  '从评论区找到下一个选题',
  '十五秒讲完一个故事',
  '让员工出镜不尴尬',
  '批量制作素材的工作流程',
  '转场用得少而准',
  '用对比镜头证明效果',
  '新账户冷启动的第一周',
  '节日营销怎么提前准备',
  '拍摄食物：热气、光泽和声音',
  '色彩搭配与品牌记忆',
  '复盘一条失败的视频',
]

const industryLessons = ['爆款素材怎么拍', '从零搭建投放账户'].flatMap((title) =>
  firstIndustries.map(({ name, cover }) => ({ title: `${name}行业：${title}`, cover })),
)

const course =
  (categoryId: number) =>
  ({ title, cover }: { title: string; cover: number }, index: number): Lesson => ({
    id: categoryId * 1000 + index + 1,
    categoryId,
    title,
    cover,
    teacher: teacherOf(index + categoryId),
    price: index % 3 === 2 ? 19.9 : 0,
    chapters: chaptersOf(3 + (index % 4)),
  })

export const anyCover = (index: number) => (index % coverCount) + 1

export const courses: readonly Lesson[] = [
  ...industryLessons.map(course(categories.industrySelection.categoryId)),
  ...authorityTitles
    .map((title, index) => ({ title, cover: anyCover(index) }))
    .map(course(categories.autority.categoryId)),
]

export const courseSummary = (lesson: Lesson) => ({
  lessonId: lesson.id,
  coverUrl: coursePicture(lesson.cover),
  videoUrl: videoFile(lesson.id).videoUrl,
  playTimes: steadyCount(200, 60_000, lesson.id),
  title: lesson.title,
  source: '创意学院',
  lessonCount: lesson.chapters.length,
  originalPrice: lesson.price ? 99 : 0,
  realPrice: lesson.price,
  teacherNickName: lesson.teacher.name,
  teacherPosition: lesson.teacher.position,
  promotionType: 0,
  promotionName: '',
  courseType: 1,
})

/** What both kinds of lessons tell about themselves. */
export const lessonIntro = (lesson: Lesson) => ({
  className: lesson.title,
  teacherHeadUrl: portraitOf(lesson.teacher.id),
  teacherNickName: lesson.teacher.name,
  teacherIntro: `${lesson.teacher.position}。${lesson.teacher.intro}`,
  lessonOutline: `这门课会带你走完一条广告短视频的制作过程：${
    lesson.chapters.join('、') || '讲解、示范和现场答疑'
  }。每一节都有可以照着做的练习。`,
  lessonPics: [0, 1, 2].map((next) => coursePicture(anyCover(lesson.cover + next))),
  lessonNotice: '课程可以反复观看，购买后不支持退款。课程内容仅供学习参考，请勿录屏传播。',
})

export const lessonContent = (lesson: Lesson) => ({
  contentList: lesson.chapters.map((name, index) => {
    const cover = index === 0 ? longClipCover : undefined
    const { videoUrl, milliseconds } = videoFile(lesson.id * 10 + index, cover)
    return { videoUrl, name, videoDuration: milliseconds, pptImages: [] as string[] }
  }),
})
