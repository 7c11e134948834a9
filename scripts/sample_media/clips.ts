/** The advertisements as films, in the same order: how long, to which tune, and what they say on the way. */

export interface Clip {
  readonly seconds: number
  /**
   * A tune by its number; the table uses 0 to 5.
   */
  readonly tune: number
  /** The words of the scenes after the first, which has the advertisement's own. */
  readonly scenes: readonly (readonly string[])[]
  /**
   * Left out for upright films, which sizeOf then takes as the usual case.
   */
  readonly wide?: boolean
}

/**
 * Every list after the tune is one more scene, so short(3, [a], [b]) has three scenes with the
 * first, in 6 seconds.
 */
const short = (tune: number, ...scenes: Clip['scenes']): Clip => ({ seconds: 6, tune, scenes })
/**
 * Gives a copy, so the clip handed in stays as it was.
 */
const wide = (clip: Clip): Clip => ({ ...clip, wide: true })

/**
 * The place in this list ties a clip to its advertisement and, through clipName, to a file number.
 * Inserting a row in the middle shifts all that follow.
 */
export const clips: readonly Clip[] = [
  {
    seconds: 9,
    tune: 4,
    scenes: [
      ['组队三人', '一刀通关'],
      ['勇者集结', '上线送神装'],
    ],
  },
  {
    seconds: 12,
    tune: 0,
    scenes: [
      ['推开窗', '就是大海'],
      ['周五出发', '周二回来'],
      ['说走就走', '海岛五日游'],
    ],
  },
  wide({
    seconds: 10,
    tune: 1,
    scenes: [
      ['半小时', '充到八成'],
      ['一次充电', '跑700公里'],
    ],
  }),
  {
    seconds: 8,
    tune: 3,
    scenes: [
      ['珍珠', '当天现煮'],
      ['第二杯', '半价喝'],
    ],
  },
  {
    seconds: 12,
    tune: 5,
    scenes: [
      ['手指一划', '全部消除'],
      ['连成一线', '停不下来'],
    ],
  },
  {
    seconds: 10,
    tune: 2,
    scenes: [
      ['不用三脚架', '抬手就拍'],
      ['夜色再暗', '也拍得清'],
    ],
  },
  short(3, ['黄皮也显白'], ['十二支新色']),
  short(1, ['毛肚涮八下', '刚好脆'], ['双人餐', '只要99元']),
  short(0, ['小个子', '也显高'], ['第二件', '半价带走']),
  short(2, ['利息多少', '一眼看清'], ['分几期', '自己选']),
  short(4, ['点咖啡', '不再卡壳'], ['首节课', '免费试听']),
  short(5, ['六行代码', '机器人跳舞'], ['第一课', '今晚开讲']),
  wide(short(3, ['多出', '一间书房'], ['先看方案', '再签合同'])),
  short(0, ['番茄刚摘', '还带露水'], ['满39元', '免运费']),
  wide(short(4, ['十公里', '脚不酸'], ['踩下去', '弹回来'])),
  short(2, ['地铁里', '也听得清'], ['充一次', '听四十小时']),
  short(1, ['一周三次', '每次半小时'], ['第一周', '免费带练']),
  short(3, ['换粮七天', '肠胃不闹'], ['试吃装', '只要9.9元']),
  short(2, ['只看一章', '抬头天亮'], ['新人', '免费读三十天']),
  wide(short(0, ['每天三块钱', '保一家人'], ['理赔进度', '手机上看'])),
  short(5, ['不投简历', '直接聊'], ['三天', '两个面试']),
  short(3, ['米粉米糊', '怎么选'], ['先试吃', '再下单']),
  short(1, ['白墙前', '拍一张'], ['十分钟', '拿电子版']),
  wide(short(4, ['五个人', '守最后一塔'], ['今晚八点', '一起开战'])),
]

/**
 * Counts from one: index 0 is clip_01.mp4 and index 9 is clip_10.mp4.
 */
export const clipName = (index: number) => `clip_${String(index + 1).padStart(2, '0')}.mp4`

/**
 * Here wide is the clip's own field and hides the helper of that name, which as a function would
 * count as true for every clip.
 */
export function sizeOf({ wide }: Clip): readonly [width: number, height: number] {
  return wide ? [1280, 720] : [720, 1280]
}
