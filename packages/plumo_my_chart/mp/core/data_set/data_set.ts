import type { AxisDependency } from '#packages/plumo_my_chart/mp/core/axis/y_axis.ts'
import type { Entry } from '#packages/plumo_my_chart/mp/core/entry/entry.ts'
import type { ValueFormatter } from '#packages/plumo_my_chart/mp/core/value_formatter/value_formatter.ts'

export type Rounding = 'UP' | 'DOWN' | 'CLOSEST'

/** The points of one line or polygon, in the order of their x, with what they look like. */
export class DataSet<E extends Entry = Entry> {
  /** The colours of the line; several alternate from part to part. */
  colors: readonly string[] = ['#8ceaff']
  axisDependency: AxisDependency = 'LEFT'
  lineWidth = 2.5
  drawFilled = false
  fillColor = '#8ceaff'
  /** From 0 to 1. */
  fillAlpha = 1 / 3

  /** Writes each value beside its point. */
  drawValues = true
  valueFormatter: ValueFormatter | null = null
  valueTextColor = '#000'
  valueTextSize = 17

  readonly x: Bounds
  readonly y: Bounds

  constructor(
    readonly values: readonly E[],
    readonly label: string,
  ) {
    this.x = boundsOf(values.map(({ x }) => ({ min: x, max: x })))
    this.y = boundsOf(values.map(({ y }) => ({ min: y, max: y })))
  }

  colorAt(index: number): string {
    return this.colors[index % this.colors.length] ?? ''
  }

  /**
   * The entry that lies nearest to an x; rounded up or down, the next one on that side, if there is
   * one. Among several at the same x, the one nearest to `closestToY`. -1 without entries.
   */
  getEntryIndex(xValue: number, closestToY = Number.NaN, rounding: Rounding = 'CLOSEST'): number {
    const { values } = this
    let low = 0
    let high = values.length - 1
    while (low < high) {
      const middle = Math.floor((low + high) / 2)
      const before = this.distance(middle, xValue)
      const after = this.distance(middle + 1, xValue)
      // Halfway between two, the later one; among equal ones, the first.
      const isPast = (values[middle]?.x ?? 0) >= xValue
      if (after < before || (after === before && !isPast)) low = middle + 1
      else high = middle
    }
    const found = values[high]
    if (!found) return -1
    if (!Number.isNaN(closestToY)) return this.closestAt(found.x, high, closestToY)
    if (rounding === 'UP' && found.x < xValue) return Math.min(high + 1, values.length - 1)
    if (rounding === 'DOWN' && found.x > xValue) return Math.max(high - 1, 0)
    return high
  }

  getEntryForXValue(xValue: number, closestToY?: number, rounding?: Rounding): E | undefined {
    return this.values[this.getEntryIndex(xValue, closestToY, rounding)]
  }

  /** All entries at exactly this x. */
  getEntriesForXValue(xValue: number): readonly E[] {
    let first = this.getEntryIndex(xValue)
    while (this.values[first - 1]?.x === xValue) first--
    let end = first
    while (this.values[end]?.x === xValue) end++
    return this.values.slice(Math.max(0, first), Math.max(0, end))
  }

  private distance(index: number, xValue: number): number {
    return Math.abs((this.values[index]?.x ?? Number.NaN) - xValue)
  }

  private closestAt(x: number, index: number, y: number): number {
    let first = index
    while (this.values[first - 1]?.x === x) first--
    let closest = first
    const distance = (at: number) => Math.abs((this.values[at]?.y ?? Number.NaN) - y)
    for (let next = first + 1; this.values[next]?.x === x; next++) {
      if (distance(next) < distance(closest)) closest = next
    }
    return closest
  }
}

export interface Bounds {
  readonly min: number
  readonly max: number
}

/** The union of all bounds; from +∞ to -∞ without any. NaN is ignored. */
export function boundsOf(parts: readonly Bounds[]): Bounds {
  let [min, max] = [Number.POSITIVE_INFINITY, Number.NEGATIVE_INFINITY]
  for (const part of parts) {
    if (part.min < min) min = part.min
    if (part.max > max) max = part.max
  }
  return { min, max }
}
