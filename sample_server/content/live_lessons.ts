/** Live lessons: one is always on, one begins soon after the server, others are announced or over. */

import { daysAgo } from '#sample_server/content/dates.ts'
import { categories, type Lesson, teacherOf } from '#sample_server/content/lessons.ts'

export interface LiveLesson extends Lesson {
  /** As it was planned; the teacher may begin and end at other times. */
  readonly beginTime: number
  readonly endTime: number
  /** Why it may not be watched. */
  readonly playTips?: string
  /** The recording outlives the account of its teacher. */
  readonly hasLostTeacher: boolean
}

const minute = 60 * 1000
const hour = 60 * minute
const start = Date.now()

type Times = readonly [beginTime: number, endTime: number]

const inTheEvening = (days: number): Times => [
  daysAgo(-days) + 11 * hour,
  daysAgo(-days) + 12.5 * hour,
]

const plan: readonly (readonly [title: string, times: Times, playTips?: string])[] = [
  ['答疑周：你的素材为什么没有量', [daysAgo(0), daysAgo(-30)]],
  ['三分钟学会手机拍摄', [start + 2 * minute, start + 5 * minute]],
  ['本周热门素材点评', inTheEvening(1)],
  ['新手第一次投放直播带练', inTheEvening(3)],
  ['一小时写完三个脚本', inTheEvening(6)],
  ['内部公开课：新模板抢先看', inTheEvening(8), '本场直播仅对受邀学员开放'],
  ['探店视频现场拍摄', inTheEvening(-2)],
  ['如何挑选适合自己的模板', inTheEvening(-5)],
  ['看数据找问题：三个真实账户', inTheEvening(-9)],
  ['夏季新品素材怎么准备', inTheEvening(-12)],
  ['口播练习营第一课', inTheEvening(-16)],
  ['老板出镜的正确方式', inTheEvening(-19)],
  ['从图文到视频的第一步', inTheEvening(-23)],
  ['用一键大片快速测试素材', inTheEvening(-26)],
  ['剪辑师的快捷操作', inTheEvening(-30)],
  ['年度创意盘点', inTheEvening(-33)],
  ['给门店老板的第一堂课', inTheEvening(-37)],
]

/** A recording has three parts, or one where the lesson was short. */
const partsOf = (index: number) =>
  ['讲解', '现场示范', '学员答疑'].slice(0, index % 4 === 3 ? 1 : 3)

export const liveLessons: readonly LiveLesson[] = plan.map(([title, times, playTips], index) => ({
  id: categories.live.categoryId * 1000 + index + 1,
  categoryId: categories.live.categoryId,
  title,
  teacher: teacherOf(index),
  price: [0, 0],
  chapters: partsOf(index),
  beginTime: times[0],
  endTime: times[1],
  hasLostTeacher: title === '看数据找问题：三个真实账户',
  ...(playTips && { playTips }),
}))
