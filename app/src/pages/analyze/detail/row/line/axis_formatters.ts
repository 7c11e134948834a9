/** How the charts of an ad write ratios, counts and days. */

import { dateToString } from '#app/utils/string_utils.ts'

const wan = 10_000

export const leftAxisFormatter = (ratio: number) => `${(ratio * 100).toFixed(1)}%`

export const rightAxisFormatter = (count: number) =>
  count > wan ? `${(count / wan).toFixed(1)}w` : count.toFixed(1)

/** For the milliseconds of a day on the phone's clock. */
export const xAxisFormatter = (time: number) => dateToString(time).slice('2024/'.length)
