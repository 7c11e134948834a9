/** Dates of the sample content, counted back from the day on which the server starts. */

const day = 24 * 60 * 60 * 1000
const today = Math.floor(Date.now() / day) * day

export const daysAgo = (days: number) => today - days * day

/** The number of the day that the calendar on this machine shows at a moment. */
export function calendarDay(time: number): number {
  const date = new Date(time)
  return Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()) / day
}

/** Such a day as 20240105. */
export const dayDigits = (number: number) =>
  Number(new Date(number * day).toISOString().slice(0, 10).replaceAll('-', ''))
