/** Filters of the inspiration feeds, other than the industries. */

import { id, type JsonMap, type ServerId, text } from '#toolkit/json_reader.ts'

export interface FilterInfo {
  readonly name: string
  /** The server's id; 0 stands for all. */
  readonly id: ServerId
}

/** Returns a reader for one kind of filter, since each has its own field names. */
export const readFilter =
  (idKey: string, nameKey: string) =>
  (map: JsonMap): FilterInfo => ({ id: id(map, idKey) ?? 0n, name: text(map, nameKey) ?? '' })

export type FilterCondition = readonly FilterInfo[]

export const unfiltered: FilterInfo = { name: '全部', id: 0n }

export const sortOrders: FilterCondition = [
  { name: '推荐排序', id: 0n },
  { name: '消耗金额', id: 5n },
  { name: '封面点击率', id: 1n },
  { name: '曝光行为率', id: 6n },
  { name: '行为转化率', id: 7n },
  { name: '播放完成率', id: 3n },
]

export const videoSources: FilterCondition = [
  { name: '非墨匠', id: 1n },
  { name: '墨匠', id: 2n },
]

export const videoFormats: FilterCondition = [
  { name: '横屏', id: 1n },
  { name: '竖屏', id: 2n },
]
