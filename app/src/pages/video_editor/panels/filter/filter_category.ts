/** The catalogue of colour filters. */

import { readResourceFileInfo } from '#app/pages/video_editor/panel_parts/resource_file_info.ts'
import { int, type JsonMap, list, number, object, text } from '#toolkit/json_reader.ts'
import categories from '../../../../../../assets/configs/FILTER_CATEGORY_CONFIG.json'

type FilterCategory = Readonly<ReturnType<typeof readFilterCategory>>
export type FilterResourceBean = Readonly<ReturnType<typeof readFilterResourceBean>>

export const readFilterCategory = (map: JsonMap) => ({
  categoryId: int(map, 'categoryId'),
  categoryName: text(map, 'categoryName'),
  categoryNameKey: text(map, 'categoryNameKey'),
  filters: list(map, 'filters', readFilterResourceBean),
})

const readFilterResourceBean = (map: JsonMap) => ({
  id: int(map, 'id'),
  name: text(map, 'name'),
  type: int(map, 'type'),
  /** Null in the entry that removes the filter. */
  sdkInfo: object(map, 'sdkInfo', readFilterSDKInfo),
  resInfo: object(map, 'resInfo', readResourceFileInfo),
  iconUrl: text(map, 'iconUrl'),
  /** The folder on the phone with the filter's file. */
  resourcePath: text(map, 'resourcePath'),
})

const readFilterSDKInfo = (map: JsonMap) => ({
  /** From 0 to 100. */
  intensity: number(map, 'intensity'),
  /** The value to which the slider can be reset. */
  defaultIntensity: number(map, 'intensity'),
  dimension: int(map, 'dimension'),
  /** A ColorFilterType. */
  filterType: int(map, 'filterType'),
  /** The name of the filter's file. */
  resAlias: text(map, 'resAlias'),
})

/** The entry that removes the filter of a clip. */
export const noFilter: FilterResourceBean = readFilterResourceBean({ id: -100, name: '原片' })

export const filterCategories: readonly FilterCategory[] = [
  { ...readFilterCategory({ categoryName: '无' }), filters: [noFilter] },
  ...categories.map(readFilterCategory),
]
