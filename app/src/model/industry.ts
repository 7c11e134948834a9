import { type FilterInfo, readFilter, unfiltered } from '#app/model/filter_condition.ts'
import { type JsonMap, list } from '#toolkit/json_reader.ts'

/**
 * An industry that ads can be filtered by, with those below it. On both levels the first is "all".
 */
export interface Industry extends FilterInfo {
  readonly children: readonly FilterInfo[]
}

const readName = readFilter('industryId', 'industryName')
const hasName = ({ name }: FilterInfo) => name !== ''

/** Leaves out industries without a name, which nobody could choose. */
export function readIndustries(data: JsonMap): readonly Industry[] | null {
  const industries = list(data, 'adIndustries', (map) => ({
    ...readName(map),
    children: [unfiltered, ...(list(map, 'children', readName)?.filter(hasName) ?? [])],
  }))?.filter(hasName)
  if (!industries) return null
  return [{ ...unfiltered, children: [{ name: '全部(默认)', id: 0n }] }, ...industries]
}
