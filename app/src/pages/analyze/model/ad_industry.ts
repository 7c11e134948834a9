import { int, type JsonMap, list, text } from '#toolkit/json_reader.ts'

/** An industry that materials can be filtered by, with those below it. */
export interface AdIndustry {
  readonly industryId: number
  readonly industryName: string
  readonly children: readonly AdIndustry[]
}

export const readAdIndustry = (map: JsonMap): AdIndustry => ({
  industryId: int(map, 'industryId') ?? 0,
  industryName: text(map, 'industryName') ?? '',
  children: list(map, 'children', readAdIndustry) ?? [],
})
