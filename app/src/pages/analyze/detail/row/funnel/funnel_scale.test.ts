/*
 * Checks bar lengths for several largest numbers, including fractions, zero and negative ones.
 */
import { expect, test } from 'vitest'
import { funnelScale } from '#app/pages/analyze/detail/row/funnel/funnel_scale.ts'

// For 5000 there are three segments, ending at 100, 1000 and 10,000, so 5000 gives (2 + 4000 /
// 9000) / 3 = 0.815.
test.each([
  { largest: 5000, parts: { 5000: 0.815, 1000: 2 / 3, 100: 1 / 3, 50: 0.167, 0: 0 } },
  { largest: 99.9, parts: { 99.9: 0.99, 8: 0.08 } },
  { largest: 100, parts: { 100: 0.5 } },
  { largest: 1_500_000_000, parts: { 1500000000: 1, 1000000000: 1, 100: 0.125 } },
  { largest: 0, parts: { 0: 0 } },
  { largest: -3, parts: { '-3': 0 } },
])('the lengths of bars, if the largest number is $largest', ({ largest, parts }) => {
  const partOf = funnelScale([largest, 0])
  for (const [number, part] of Object.entries(parts)) {
    expect(partOf(Number(number)), number).toBeCloseTo(part, 3)
  }
})
