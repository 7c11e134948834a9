/*
 * Checks the rounding to one significant digit and the decimals derived from it, also for zero.
 */
import { expect, test } from 'vitest'
import {
  getDecimals,
  roundToNextSignificant,
} from '#packages/plumo_my_chart/mp/core/utils/utils.ts'

test.each([
  [16.67, 20],
  [0.0583, 0.06],
  [0.95, 1],
  [1234, 1000],
  [0.25, 0.3],
  [-0.0372, -0.04],
  [0, 0],
  [Number.POSITIVE_INFINITY, 0],
])('%d has one significant digit as %d', (value, rounded) => {
  expect(roundToNextSignificant(value)).toBe(rounded)
})

// 0.00345 rounds to 0.003; -log10 of that is about 2.52, rounded up 3, plus 2 is 5.
test.each([
  [0.00345, 5],
  [250, 0],
  [0, 0],
])('values %d apart are worth %d decimals', (range, decimals) => {
  expect(getDecimals(range)).toBe(decimals)
})
