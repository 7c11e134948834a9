import type { Bounds } from '#packages/plumo_my_chart/mp/core/data_set/data_set.ts'

/**
 * The value at which the area of a line ends: zero if the lines reach it, else the edge of the chart
 * that is nearer to zero. `data` are the bounds of all lines, `shown` those of the chart.
 */
export function getFillLinePosition(line: Bounds, data: Bounds, shown: Bounds): number {
  if (line.max > 0 && line.min < 0) return 0
  if (line.min >= 0) return data.min < 0 ? 0 : shown.min
  return data.max > 0 ? 0 : shown.max
}
