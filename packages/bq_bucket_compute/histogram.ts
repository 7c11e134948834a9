/** Counts whole numbers in buckets. A number on a border belongs to the bucket that ends there. */

/** From `start`, which is excluded, to `end`, cut into buckets of equal width. */
interface SteppedRange {
  readonly start: number
  readonly end: number
  readonly step: number
}

interface Bucket {
  readonly lower: number
  readonly upper: number
  readonly count: number
}

export class Histogram {
  private readonly byLower = new Map<number, Bucket>()

  constructor(private readonly ranges: readonly SteppedRange[]) {}

  /** The buckets that hold something, the lowest first. */
  get buckets(): readonly Bucket[] {
    return [...this.byLower.values()].sort((one, other) => one.lower - other.lower)
  }

  /** Numbers outside the ranges are not counted. */
  add(value: number): void {
    const range = this.ranges.find(({ start, end }) => start < value && value <= end)
    if (!range) return
    const { start, step } = range
    const upper = start + Math.ceil((value - start) / step) * step
    const lower = upper - step
    this.byLower.set(lower, { lower, upper, count: (this.byLower.get(lower)?.count ?? 0) + 1 })
  }
}
