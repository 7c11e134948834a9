import { int, type JsonMap, list, number, text } from '#toolkit/json_reader.ts'

/** One indicator of an ad's effect, day by day. */
export type AssetsEffectInfo = Readonly<ReturnType<typeof readAssetsEffectInfo>>

export const readAssetsEffectInfo = (map: JsonMap) => ({
  indicatorCode: int(map, 'indicatorCode'),
  indicatorName: text(map, 'indicatorName') ?? '',
  /** 1 is a ratio, 2 a count. */
  unitType: int(map, 'unitType'),
  /** The oldest first, and each day once. */
  indicatorDots: readDays(list(map, 'indicatorDots', readDot) ?? []),
})

/** Servers send the days in any order. */
function readDays(dots: readonly Dot[]): readonly Dot[] {
  const days = new Map(dots.map((dot) => [dot.x, dot]))
  return [...days.values()].sort((one, other) => (one.x ?? 0) - (other.x ?? 0))
}

type Dot = Readonly<ReturnType<typeof readDot>>

const readDot = (map: JsonMap) => ({
  /** The day, written as yyyyMMdd: 20240105. Null where the server names none. */
  x: int(map, 'x'),
  /** 0.123 is 12.3 % where the indicator is a ratio. Null where the server has no value. */
  y: number(map, 'y'),
})
