/** The catalogue of colour filters. */

import { readResourceFileInfo } from '#app/pages/video_editor/panel_parts/resource_file_info.ts'
import { int, type JsonMap, list, number, object, text } from '#toolkit/json_reader.ts'
import categories from '../../../../../../assets/configs/FILTER_CATEGORY_CONFIG.json'

export type FilterCategory = Readonly<ReturnType<typeof readFilterCategory>>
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
  /** An entry without it takes the filter away. */
  sdkInfo: object(map, 'sdkInfo', readFilterSDKInfo),
  resInfo: object(map, 'resInfo', readResourceFileInfo),
  iconUrl: text(map, 'iconUrl'),
  /** The folder on the phone that its file lies in. */
  resourcePath: text(map, 'resourcePath'),
})

const readFilterSDKInfo = (map: JsonMap) => ({
  /** From 0 to 100. */
  intensity: number(map, 'intensity'),
  /** What the slider returns to. */
  defaultIntensity: number(map, 'intensity'),
  dimension: int(map, 'dimension'),
  /** A ColorFilterType. */
  filterType: int(map, 'filterType'),
  /** The name of its file. */
  resAlias: text(map, 'resAlias'),
})

/** Takes the filter of a clip away. */
export const noFilter: FilterResourceBean = readFilterResourceBean({ id: -100, name: '原片' })

export const filterCategories: readonly FilterCategory[] = [
  { ...readFilterCategory({ categoryName: '无' }), filters: [noFilter] },
  ...categories.map(readFilterCategory),
]
