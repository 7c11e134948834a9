/** How the charts of an ad write ratios, counts and days. */

export const wan = 10_000

export const leftAxisFormatter = (ratio: number) => `${(ratio * 100).toFixed(1)}%`

export const rightAxisFormatter = (count: number) =>
  count > wan ? `${(count / wan).toFixed(1)}w` : count.toFixed(1)

/** For the milliseconds of a day on the phone's clock. */
export function xAxisFormatter(time: number): string {
  const day = new Date(time)
  const twoDigits = (value: number) => String(value).padStart(2, '0')
  return `${twoDigits(day.getMonth() + 1)}/${twoDigits(day.getDate())}`
}
