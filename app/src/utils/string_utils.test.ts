/*
 * Pins the borders between plain numbers, thousands and ten thousands, where 10000 itself stays
 * plain in one format, and 9999 rounds up to "10.0k".
 */
import { expect, test } from 'vitest'
import { formatPlayNum, getCountByWan } from '#app/utils/string_utils.ts'

test.each([
  [10000, '10000'],
  [10001, '1.0w'],
  [12345, '1.2w'],
])('%i is shown as %s', (count, text) => expect(getCountByWan(count)).toBe(text))

test.each([
  [999, '999'],
  [1000, '1.0k'],
  [9999, '10.0k'],
  [12_345, '1.2w'],
  [12_345_678, '1,234.6w'],
])('%i plays are shown as %s', (count, text) => expect(formatPlayNum(count)).toBe(text))
