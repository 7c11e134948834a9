/*
 * Checks that both bounds of a time range count as inside and times 0.01 s beyond do not.
 */
import { expect, test } from 'vitest'
import { isPtsInsideTimeRange } from '#proto/time_range.ts'

test.each([
  [0.09, false],
  [0.1, true],
  [0.5, true],
  [0.8, true], // 0.1 + 0.7 is a little less
  [0.81, false],
])('%d s lies from 0.1 s on for 0.7 s: %s', (time, inside) => {
  expect(isPtsInsideTimeRange(0.1, 0.7, time)).toBe(inside)
})
