/** Numbers as the app shows them. */

/** Above 10000 in ten thousands with one decimal: 12345 is "1.2w". */
export const getCountByWan = (count: number) =>
  count > 10000 ? `${(count / 10000).toFixed(1)}w` : String(count)

/** Plays and the like: 999, "1.0k", from 10000 on in ten thousands: "1.2w". */
export function formatPlayNum(count: number): string {
  if (count < 1000) return String(count)
  if (count < 10_000) return `${(count / 1000).toFixed(1)}k`
  const oneDecimal = { minimumFractionDigits: 1, maximumFractionDigits: 1 }
  return `${(count / 10_000).toLocaleString('en-US', oneDecimal)}w`
}

/** Year, month and day: "2024/03/08". */
export function dateToString(time: number): string {
  const date = new Date(time)
  const parts = [date.getFullYear(), date.getMonth() + 1, date.getDate()]
  return parts.map((part) => String(part).padStart(2, '0')).join('/')
}

/** "3月5日" */
export function monthAndDay(time: number): string {
  const date = new Date(time)
  return `${date.getMonth() + 1}月${date.getDate()}日`
}

/** Hours and minutes: "09:05". */
export function timeOfDay(time: number): string {
  const date = new Date(time)
  return [date.getHours(), date.getMinutes()].map((part) => String(part).padStart(2, '0')).join(':')
}
