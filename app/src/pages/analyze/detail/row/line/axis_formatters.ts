/** Formats ratios, counts and days for the charts of an ad. */

const wan = 10_000

export const leftAxisFormatter = (ratio: number) => `${(ratio * 100).toFixed(1)}%`

export const rightAxisFormatter = (count: number) =>
  count > wan ? `${(count / wan).toFixed(1)}w` : count.toFixed(1)

const dayLength = 24 * 60 * 60 * 1000

/**
 * The number of a day such as 20260105. Days are counted, since some have 23 or 25 hours where the
 * clocks change.
 */
export const dayNumber = (day: number) =>
  Date.UTC(Math.floor(day / 10_000), (Math.floor(day / 100) % 100) - 1, day % 100) / dayLength

/** Month and day. What lies between two days gets the date of the first. */
export function xAxisFormatter(number: number): string {
  const date = new Date(Math.floor(number) * dayLength)
  const parts = [date.getUTCMonth() + 1, date.getUTCDate()]
  return parts.map((part) => String(part).padStart(2, '0')).join('/')
}
