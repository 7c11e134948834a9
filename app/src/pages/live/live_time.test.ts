/*
 * Checks the text for a lesson's time, including a missing end or beginning.
 */
import { expect, test } from 'vitest'
import { liveTimeText } from '#app/pages/live/live_time.ts'

/**
 * Months count from 0 here, so 2 is March and 3 is April.
 */
const at = (...parts: [number, number, number, number]) => new Date(2026, ...parts).getTime()

test.each([
  [at(2, 5, 14, 0), at(2, 5, 15, 30), '直播时间：3月5日 14:00-15:30'],
  [at(2, 5, 23, 5), at(3, 5, 0, 30), '直播时间：3月5日 23:05-4月5日 00:30'],
  [at(2, 5, 9, 5), null, '直播时间：3月5日 09:05'],
  [null, at(2, 5, 9, 5), ''],
])('from %s to %s', (beginTime, endTime, text) => {
  expect(liveTimeText({ beginTime, endTime })).toBe(text)
})
