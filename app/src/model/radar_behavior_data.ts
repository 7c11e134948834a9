import { type JsonMap, list, number, text } from '#toolkit/json_reader.ts'

/**
 * The reactions of viewers to an ad beside the mean of its industry, with the same items in both.
 */
export type BehaviorData = Readonly<ReturnType<typeof readBehaviorData>>
export type BehaviorGroup = Readonly<ReturnType<typeof readBehaviorGroup>>

export const readBehaviorData = (map: JsonMap) => ({
  industryBehaviorGroups: groups(map, 'industryBehaviorGroups'),
  myBehaviorGroups: groups(map, 'myBehaviorGroups'),
})

/** Throws if the groups are missing: there would be nothing to compare. */
function groups(map: JsonMap, key: string) {
  const read = list(map, key, readBehaviorGroup)
  if (!read) throw new TypeError(`"${key}" is missing`)
  return read
}

const readBehaviorGroup = (map: JsonMap) => ({
  behaviorGroupName: text(map, 'behaviorGroupName') ?? '',
  behaviorInfos: list(map, 'behaviorInfos', readBehaviorInfo) ?? [],
})

const readBehaviorInfo = (map: JsonMap) => ({
  behaviorName: text(map, 'behaviorName') ?? '',
  /** From 0 to 10. */
  score: number(map, 'score') ?? 0,
})
