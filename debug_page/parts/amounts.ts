/** Formats times and sizes. */

const times = new Intl.DateTimeFormat('zh-CN', {
  hour: '2-digit',
  minute: '2-digit',
  second: '2-digit',
  fractionalSecondDigits: 3,
  hourCycle: 'h23',
})

/**
 * Shows milliseconds and hours from 00 to 23, as set in `times`.
 */
export const timeText = (time: number): string => times.format(time)

/**
 * The Swedish locale is chosen for its form: year-month-day, then the time in 24 hours.
 */
export const dateText = (time: number): string => new Date(time).toLocaleString('sv-SE')

/**
 * Units are decimal, not 1,024: 999 gives "999 B", 1_500 gives "1.5 KB" and 2_340_000 gives "2.3
 * MB".
 */
export function sizeText(bytes: number): string {
  if (bytes < 1_000) return `${bytes} B`
  if (bytes < 1_000_000) return `${(bytes / 1_000).toFixed(1)} KB`
  return `${(bytes / 1_000_000).toFixed(1)} MB`
}
