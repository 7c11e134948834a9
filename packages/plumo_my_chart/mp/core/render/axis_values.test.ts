/*
 * Pins the entries and decimals computed for given ranges and wishes, for plain axes and for the
 * rings of a radar chart.
 */
import { describe, expect, test } from 'vitest'
import {
  computeAxisValues,
  computeRadarAxisValues,
} from '#packages/plumo_my_chart/mp/core/render/axis_values.ts'

const usual = { labelCount: 6, forceLabels: false, granularity: 0 }
const forced = (labelCount: number) => ({ ...usual, labelCount, forceLabels: true })
/**
 * Multiples of fractions such as 0.1 are not exact in floating point, so entries only have to be
 * close.
 */
const close = (values: readonly number[]) => values.map((value) => expect.closeTo(value, 9))

describe('an axis', () => {
  test.each([
    [0, 100, usual, [0, 20, 40, 60, 80, 100], 0],
    [0, 42, usual, [0, 10, 20, 30, 40], 0],
    [0, 7, usual, [0, 1, 2, 3, 4, 5, 6, 7], 0],
    [0, 0.35, usual, [0, 0.06, 0.12, 0.18, 0.24, 0.3], 2],
    [0, 0.4, { ...usual, granularity: 0.1 }, [0, 0.1, 0.2, 0.3, 0.4], 1],
    [0, 100, { ...usual, granularity: 30 }, [0, 30, 60, 90], 0],
    [-30, -10, { ...usual, labelCount: 5 }, [-28, -24, -20, -16, -12], 0],
    [0, 0.7, { ...usual, granularity: 0.1 }, [0, 0.1, 0.2, 0.3, 0.4, 0.5, 0.6, 0.7], 1],
    [0.5, 0.9, usual, [0.56, 0.63, 0.7, 0.77, 0.84], 2],
    [-1, 1, usual, [-0.9, -0.6, -0.3, 0, 0.3, 0.6, 0.9], 1],
    [0, 42, forced(6), [0, 8.4, 16.8, 25.2, 33.6, 42], 0],
  ])('from %d to %d with %o has its labels at %o', (min, max, wishes, entries, decimals) => {
    // From 0 to 42, six free labels give 42 / 6 = 7, which is raised to 10 and ends at 40. Six
    // forced labels make five steps of 8.4 and end at 42 itself.
    expect(computeAxisValues(min, max, wishes)).toEqual({ entries: close(entries), decimals })
  })

  test.each([0.1, 0.2, 0.3, 0.4, 0.5, 0.6, 0.7, 0.8, 1, 1.37])(
    'up to %d in quarters has five labels, none of them above its end',
    (max) => {
      // A quarter exceeds the interval that six labels would give, so the granularity decides and
      // the fourth multiple falls on the end.
      const wishes = { ...usual, granularity: max / 4 }
      const quarters = [0, 0.25, 0.5, 0.75, 1].map((part) => part * max)
      expect(computeAxisValues(0, max, wishes)?.entries).toEqual(close(quarters))
    },
  )

  test('without a range has none', () => {
    expect(computeAxisValues(5, 5, usual)).toBeNull()
    expect(computeAxisValues(Number.POSITIVE_INFINITY, 0, usual)).toBeNull()
  })
})

test.each([
  [forced(5), [0, 2.5, 5, 7.5, 10]],
  [{ ...usual, labelCount: 5 }, [0, 2, 4, 6, 8, 10, 12]],
])('the web of a radar chart from 0 to 10 with %o has its rings at %o', (wishes, entries) => {
  // Four forced steps of 2.5 stop at 10, while free rings 10 / 5 = 2 apart get one more beyond the
  // maximum, at 12.
  expect(computeRadarAxisValues(0, 10, wishes)?.entries).toEqual(close(entries))
})
