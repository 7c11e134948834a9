/** The industries of the inspiration feeds, on two levels. */

import { type FilterInfo, unfiltered } from '#app/model/filter_condition.ts'
import { int, type JsonMap, list, text } from '#app/model/json_reader.ts'
import * as HttpService from '#app/service/network/http_service.ts'

/** Empty until the industries are known; then the first stands for all. */
export let firstIndustryInfo: readonly FilterInfo[] = []

/** At the place of each first-level industry those below it; here too the first stands for all. */
export let secondIndustryInfo: readonly (readonly FilterInfo[])[] = []

/** Called once, at start-up. Where the server names none, the app's own list serves. */
export async function initIndustryList(): Promise<void> {
  const data = (await HttpService.requestIndustryList()).data ?? (await loadIndustryJson())
  const industries = list(data, 'adIndustries', (map) => ({
    ...readIndustry(map),
    children: list(map, 'children', readIndustry) ?? [],
  }))
  if (!industries) return
  firstIndustryInfo = [unfiltered, ...industries]
  secondIndustryInfo = [
    [{ name: '全部(默认)', id: 0 }],
    ...industries.map(({ children }) => [unfiltered, ...children]),
  ]
}

const readIndustry = (map: JsonMap): FilterInfo => ({
  name: text(map, 'industryName') ?? '',
  id: int(map, 'industryId') ?? 0,
})

async function loadIndustryJson(): Promise<JsonMap> {
  return (await import('../../../../assets/configs/adIndustry.json')).default.data
}
