import { id, type JsonMap, list, type ServerId, text } from '#toolkit/json_reader.ts'

/** An industry that materials can be filtered by, with those below it. */
export interface AdIndustry {
  readonly industryId: ServerId
  readonly industryName: string
  readonly children: readonly AdIndustry[]
}

/** Leaves out industries without a name, which nobody could choose. */
export const readAdIndustries = (map: JsonMap, key: string): AdIndustry[] | null =>
  list(map, key, readAdIndustry)?.filter(({ industryName }) => industryName) ?? null

const readAdIndustry = (map: JsonMap): AdIndustry => ({
  industryId: id(map, 'industryId') ?? 0n,
  industryName: text(map, 'industryName') ?? '',
  children: readAdIndustries(map, 'children') ?? [],
})
