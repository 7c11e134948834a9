/** Filters of the inspiration feeds, other than the industries. */

import { int, type JsonMap, text } from '#toolkit/json_reader.ts'

export interface FilterInfo {
  readonly name: string
  /** The server's id; 0 stands for all. */
  readonly id: number
}

/** Returns a reader for one kind of filter, since each has its own field names. */
export const readFilter =
  (idKey: string, nameKey: string) =>
  (map: JsonMap): FilterInfo => ({ id: int(map, idKey) ?? 0, name: text(map, nameKey) ?? '' })

export type FilterCondition = readonly FilterInfo[]

export const unfiltered: FilterInfo = { name: '全部', id: 0 }

export const sortOrders: FilterCondition = [
  { name: '推荐排序', id: 0 },
  { name: '消耗金额', id: 5 },
  { name: '封面点击率', id: 1 },
  { name: '曝光行为率', id: 6 },
  { name: '行为转化率', id: 7 },
  { name: '播放完成率', id: 3 },
]

export const videoSources: FilterCondition = [
  { name: '非墨匠', id: 1 },
  { name: '墨匠', id: 2 },
]

export const videoFormats: FilterCondition = [
  { name: '横屏', id: 1 },
  { name: '竖屏', id: 2 },
]
