/** Formats ratios, counts and days for the charts of an ad. */

import { dateToString } from '#app/utils/string_utils.ts'

const wan = 10_000

export const leftAxisFormatter = (ratio: number) => `${(ratio * 100).toFixed(1)}%`

export const rightAxisFormatter = (count: number) =>
  count > wan ? `${(count / wan).toFixed(1)}w` : count.toFixed(1)

/** `time` in milliseconds, which is shown in the phone's time zone. */
export const xAxisFormatter = (time: number) => dateToString(time).slice('2024/'.length)
