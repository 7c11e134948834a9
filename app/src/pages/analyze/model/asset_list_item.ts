/** The materials of an advertising account, each with its indicators. */

import {
  type AnalyseAccount,
  readAnalyseAccount,
} from '#app/pages/analyze/account/analyse_account.ts'
import { id, int, type JsonMap, list, object, text } from '#toolkit/json_reader.ts'

export interface AssetListResponse {
  readonly items: readonly AssetListItem[]
  /** The cursor of the next page; "no_more" after the last one. */
  readonly pCursor: string
  /** The account of the materials; null for a user without any account. */
  readonly account: AnalyseAccount | null
}

export const readAssetListResponse = (map: JsonMap): AssetListResponse => ({
  items: list(map, 'dataList', readAssetListItem) ?? [],
  pCursor: text(map, 'pcursor') ?? 'no_more',
  account: object(map, 'accountInfo', readAnalyseAccount),
})

export type AssetListItem = Readonly<ReturnType<typeof readAssetListItem>>

const readAssetListItem = (map: JsonMap) => ({
  photoId: id(map, 'photoId'),
  coverUrl: text(map, 'coverUrl'),
  videoUrl: text(map, 'videoUrl'),
  /** Milliseconds since 1970. */
  createTime: int(map, 'createTime'),
  /** The indicators by name, in the order of the columns. */
  indicators: new Map(
    list(map, 'indicators', readAssetIndicator)?.map((indicator) => [indicator.name, indicator]),
  ) as ReadonlyMap<string | null, AssetIndicator>,
})

export type AssetIndicator = Readonly<ReturnType<typeof readAssetIndicator>>

const readAssetIndicator = (map: JsonMap) => ({
  name: text(map, 'name'),
  label: text(map, 'label'),
  /** Formatted for the user. */
  value: text(map, 'value'),
  /** The change since the previous period: 1 is a rise, 2 a fall. */
  relativeType: int(map, 'relativeType'),
  relativeRate: text(map, 'relativeRate'),
  /** The code by which the server can sort. */
  indicatorCode: int(map, 'indicatorCode'),
})
