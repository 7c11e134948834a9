/** The first advertisements as films: how long, to which tune, and what they say on the way. */

export interface Clip {
  readonly seconds: number
  readonly tune: number
  /** The words of the scenes after the first, which has the advertisement's own. */
  readonly scenes: readonly (readonly string[])[]
  readonly wide?: boolean
}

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
  {
    seconds: 10,
    tune: 1,
    scenes: [
      ['半小时', '充到八成'],
      ['一次充电', '跑700公里'],
    ],
    wide: true,
  },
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
]

export function sizeOf({ wide }: Clip): readonly [width: number, height: number] {
  return wide ? [1280, 720] : [720, 1280]
}
