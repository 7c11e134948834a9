/** Linear interpolation of rows, slices and single colours. */

/** A place between two samples: the index of the one before it, and the weight of the one after. */
export interface Between {
  readonly before: number
  readonly weight: number
}

/** `place` 0 is the first of `count` samples; places outside are clamped to the edge. */
export function between(place: number, count: number): Between {
  const inside = Math.min(Math.max(0, place), count - 1)
  const before = Math.min(Math.floor(inside), count - 2)
  return { before, weight: inside - before }
}

/** Interpolates between two neighbouring rows, which are as long as the result. */
export function interpolate(
  rows: Float32Array,
  { before, weight }: Between,
  result: Float32Array,
): void {
  const { length } = result
  const start = before * length
  for (let at = 0; at < length; at++) {
    const first = rows[start + at] as number
    result[at] = first + ((rows[start + length + at] as number) - first) * weight
  }
}
