import { monthAndDay, timeOfDay } from '#app/utils/string_utils.ts'

interface Times {
  /** Milliseconds since 1970. */
  readonly beginTime: number | null
  readonly endTime: number | null
}

/** When a lesson takes place: "直播时间：3月5日 14:00-15:30". Empty where that is not known. */
export function liveTimeText({ beginTime, endTime }: Times): string {
  if (!beginTime) return ''
  const dayAndTime = (time: number) => `${monthAndDay(time)} ${timeOfDay(time)}`
  const begin = `直播时间：${dayAndTime(beginTime)}`
  if (!endTime) return begin
  const isSameDay = new Date(beginTime).toDateString() === new Date(endTime).toDateString()
  return `${begin}-${isSameDay ? timeOfDay(endTime) : dayAndTime(endTime)}`
}
