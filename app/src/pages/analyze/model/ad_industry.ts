import { id, type JsonMap, list, type ServerId, text } from '#toolkit/json_reader.ts'

/** An industry that materials can be filtered by, with those below it. */
export interface AdIndustry {
  readonly industryId: ServerId
  readonly industryName: string
  readonly children: readonly AdIndustry[]
}

export const readAdIndustry = (map: JsonMap): AdIndustry => ({
  industryId: id(map, 'industryId') ?? 0n,
  industryName: text(map, 'industryName') ?? '',
  children: list(map, 'children', readAdIndustry) ?? [],
})
