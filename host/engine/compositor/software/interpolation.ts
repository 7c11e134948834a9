/** Values between those that are known. */

/** A place between two neighbours: how many lie before it, and the share of the one after it. */
export interface Between {
  readonly before: number
  readonly share: number
}

/** `place` 0 is the first of `count`; places outside count as the nearest one. */
export function between(place: number, count: number): Between {
  const inside = Math.min(Math.max(0, place), count - 1)
  const before = Math.min(Math.floor(inside), count - 2)
  return { before, share: inside - before }
}

/** Mixes two parts that lie next to each other; all are as long as the mixture. */
export function mix(parts: Float32Array, { before, share }: Between, mixture: Float32Array): void {
  const { length } = mixture
  const start = before * length
  for (let at = 0; at < length; at++) {
    const first = parts[start + at] as number
    mixture[at] = first + ((parts[start + length + at] as number) - first) * share
  }
}
