/** Pseudo-random figures that are the same at every start. */

/** A hash of these numbers as a fraction from 0 to 1. */
function fraction(...seeds: number[]): number {
  let mixed = 0x9e3779b9
  for (const seed of seeds) {
    mixed = Math.imul(mixed ^ seed, 0x85ebca6b)
    mixed = Math.imul(mixed ^ (mixed >>> 13), 0xc2b2ae35)
    mixed ^= mixed >>> 16
  }
  return (mixed >>> 0) / 2 ** 32
}

export const steadyNumber = (from: number, to: number, ...seeds: number[]) =>
  Math.floor(from + fraction(...seeds) * (to - from + 1))

/** Long-tailed counts, like those of an audience: many small ones, few great ones. */
export const steadyCount = (from: number, to: number, ...seeds: number[]) =>
  Math.round(from * (to / from) ** fraction(...seeds))

export const steadyPercent = (from: number, to: number, ...seeds: number[]) =>
  Math.round((from + fraction(...seeds) * (to - from)) * 100) / 100
