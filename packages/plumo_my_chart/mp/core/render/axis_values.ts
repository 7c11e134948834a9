/** Calculates the values at which an axis has its labels and grid lines. */

import { roundToNextSignificant } from '#packages/plumo_my_chart/mp/core/utils/utils.ts'

export interface AxisValues {
  readonly entries: readonly number[]
  /** The number of decimals that the labels need to differ. */
  readonly decimals: number
}

interface Wishes {
  readonly labelCount: number
  readonly forceLabels: boolean
  readonly granularity: number
}

/** Round values within the range. `null` for a range that has none to show. */
export function computeAxisValues(min: number, max: number, wishes: Wishes): AxisValues | null {
  const range = Math.abs(max - min)
  if (!isUsable(range)) return null
  if (wishes.forceLabels) return spreadEvenly(min, range, wishes.labelCount)
  const interval = wholeTens(roundInterval(range, wishes))
  return { entries: multiplesOf(interval, min, max), decimals: decimalsOf(interval) }
}

/** The web of a radar chart reaches to its last ring, which lies at the maximum or beyond. */
export function computeRadarAxisValues(
  min: number,
  max: number,
  wishes: Wishes,
): AxisValues | null {
  const range = Math.abs(max - min)
  if (!isUsable(range)) return null
  const interval = roundInterval(range, wishes)
  const decimals = decimalsOf(interval)
  if (wishes.forceLabels) {
    return { entries: spreadEvenly(min, range, wishes.labelCount).entries, decimals }
  }
  const entries = multiplesOf(interval, min, max)
  return { entries: [...entries, (entries.at(-1) ?? 0) + interval], decimals }
}

/** The tolerance for a quotient that should be whole. */
const roundingError = 1e-9

const isUsable = (range: number) => range > 0 && range < Number.POSITIVE_INFINITY

const roundInterval = (range: number, { labelCount, granularity }: Wishes) =>
  Math.max(roundToNextSignificant(range / labelCount), granularity)

/** Rounds intervals of 6 to 9 up to 10, and likewise 60 to 90 up to 100. */
function wholeTens(interval: number): number {
  const magnitude = roundToNextSignificant(10 ** Math.trunc(Math.log10(interval)))
  return Math.trunc(interval / magnitude) > 5 ? Math.floor(10 * magnitude) : interval
}

function spreadEvenly(min: number, range: number, count: number): AxisValues {
  const interval = range / (count - 1)
  const entries = Array.from({ length: count }, (_, index) => min + index * interval)
  return { entries, decimals: decimalsOf(interval) }
}

/**
 * The multiples of the interval within the range. They are not summed up, so that rounding never
 * costs the last one.
 */
function multiplesOf(interval: number, min: number, max: number): number[] {
  const first = Math.ceil(min / interval - roundingError)
  const last = Math.floor(max / interval + roundingError)
  // Adding 0 makes a negative zero, which would be written "-0", a plain one.
  return Array.from({ length: last - first + 1 }, (_, index) => (first + index) * interval + 0)
}

const decimalsOf = (interval: number) => (interval < 1 ? Math.ceil(-Math.log10(interval)) : 0)
