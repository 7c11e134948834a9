/** The materials of an advertising account, each with its indicators. */

import {
  type AnalyseAccount,
  readAnalyseAccount,
} from '#app/pages/analyze/account/analyse_account.ts'
import { int, type JsonMap, list, object, text } from '#toolkit/json_reader.ts'

export interface AssetListResponse {
  readonly items: readonly AssetListItem[]
  /** Where the next page starts: "no_more" after the last one. */
  readonly pCursor: string
  /** Whose materials they are; null for a user without any account. */
  readonly account: AnalyseAccount | null
}

export const readAssetListResponse = (map: JsonMap): AssetListResponse => ({
  items: list(map, 'dataList', readAssetListItem) ?? [],
  pCursor: text(map, 'pcursor') ?? 'no_more',
  account: object(map, 'accountInfo', readAnalyseAccount),
})

export type AssetListItem = Readonly<ReturnType<typeof readAssetListItem>>

const readAssetListItem = (map: JsonMap) => ({
  photoId: int(map, 'photoId'),
  coverUrl: text(map, 'coverUrl'),
  videoUrl: text(map, 'videoUrl'),
  /** Milliseconds since 1970. */
  createTime: int(map, 'createTime'),
  /** By name, in the order of the columns. */
  indicators: new Map(
    list(map, 'indicators', readAssetIndicator)?.map((indicator) => [indicator.name, indicator]),
  ) as ReadonlyMap<string | null, AssetIndicator>,
})

export type AssetIndicator = Readonly<ReturnType<typeof readAssetIndicator>>

const readAssetIndicator = (map: JsonMap) => ({
  name: text(map, 'name'),
  label: text(map, 'label'),
  /** As the user reads it. */
  value: text(map, 'value'),
  /** Against the time before: 1 is a rise, 2 a fall. */
  relativeType: int(map, 'relativeType'),
  relativeRate: text(map, 'relativeRate'),
  /** By which the server sorts. */
  indicatorCode: int(map, 'indicatorCode'),
})
