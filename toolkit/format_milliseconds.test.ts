/*
 * Checks the rounding down to whole seconds and the hours, which appear from 3,600,000 ms on.
 */
import { expect, test } from 'vitest'
import { formatMilliseconds } from '#toolkit/format_milliseconds.ts'

test.each([
  [0, '00:00'],
  [61_500, '01:01'],
  [3_599_999, '59:59'],
  [3_600_000, '01:00:00'],
  [360_000_000, '100:00:00'],
])('%i ms read %s', (time, text) => expect(formatMilliseconds(time)).toBe(text))
