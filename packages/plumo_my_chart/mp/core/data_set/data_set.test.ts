/*
 * Checks the search for the nearest entry, with its rounding and its choice among entries at one
 * x, and how bounds of several data sets combine.
 */
import { expect, test } from 'vitest'
import { ChartData } from '#packages/plumo_my_chart/mp/core/data/chart_data.ts'
import { DataSet, type Rounding } from '#packages/plumo_my_chart/mp/core/data_set/data_set.ts'

const setOf = (...points: readonly (readonly [x: number, y: number])[]) =>
  new DataSet(
    points.map(([x, y]) => ({ x, y })),
    'cost',
  )
const spread = setOf([1, 0], [2, 0], [4, 0])
const stacked = setOf([1, 0], [3, 5], [3, 1], [3, 3], [6, 0])

// 3 lies halfway between 2 and 4, so the later entry wins. 3.1 is nearer to 4, and DOWN steps back
// to index 1, while 9 has nothing above it and stays at the last index. In `stacked`, 3.2 leads to
// x 3, where the height 3 is nearest to 2.5.
test.each<[DataSet, number, number, Rounding, number]>([
  [spread, 3, Number.NaN, 'CLOSEST', 2],
  [spread, 2.9, Number.NaN, 'DOWN', 1],
  [spread, 3.1, Number.NaN, 'DOWN', 1],
  [spread, 2.1, Number.NaN, 'UP', 2],
  [spread, 9, Number.NaN, 'UP', 2],
  [spread, 0, Number.NaN, 'DOWN', 0],
  [stacked, 3.2, 2.5, 'CLOSEST', 3],
  [stacked, 3, 1, 'CLOSEST', 2],
  [setOf(), 3, Number.NaN, 'CLOSEST', -1],
])('finds the entry nearest to a place', (dataSet, x, y, rounding, index) => {
  expect(dataSet.getEntryIndex(x, y, rounding)).toBe(index)
})

test('finds all entries at one x, and none beside it', () => {
  expect(stacked.getEntriesForXValue(3).map(({ y }) => y)).toEqual([5, 1, 3])
  // The nearest entry has x 3, not 3.1, so the slice is empty.
  expect(stacked.getEntriesForXValue(3.1)).toEqual([])
  expect(setOf().getEntriesForXValue(3)).toEqual([])
})

test('spans all data sets; one without entries changes nothing, and its axis takes the other one', () => {
  const empty = setOf()
  // Its bounds run from +∞ to -∞, so the right axis falls back to those of all data.
  empty.axisDependency = 'RIGHT'
  const data = new ChartData([setOf([1, 5], [4, -2]), empty, setOf([2, 7])])
  expect(data).toMatchObject({ x: { min: 1, max: 4 }, y: { min: -2, max: 7 }, entryCount: 3 })
  expect(data.yOf('RIGHT')).toEqual(data.yOf('LEFT'))
})
