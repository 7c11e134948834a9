/*
 * Checks the borders of histogram buckets and the running statistics against numbers worked out by
 * hand.
 */
import { expect, test } from 'vitest'
import { Histogram, Statistics } from '#packages/bq_bucket_compute/index.ts'

test('a number on a border belongs to the step that ends there', () => {
  const histogram = new Histogram([
    { start: 0, end: 40, step: 4 },
    { start: 40, end: 280, step: 8 },
  ])
  // 40 ends the first range and falls in 36 to 40; 41, 42 and 48 share 40 to 48. 0 and 281 lie
  // outside.
  for (const value of [48, 42, 41, 40, 1, 280, 0, 281]) histogram.add(value)
  expect(histogram.buckets).toEqual([
    { lower: 0, upper: 4, count: 1 },
    { lower: 36, upper: 40, count: 1 },
    { lower: 40, upper: 48, count: 3 },
    { lower: 272, upper: 280, count: 1 },
  ])
})

test('sums up what has come', () => {
  const statistics = new Statistics()
  for (const value of [2, 4, 4, 4, 5, 5, 7, 9]) statistics.add(value)
  expect(statistics).toMatchObject({ count: 8, min: 2, max: 9, avg: 5 })
  // The squared distances from 5 add up to 32; 32 / 8 = 4.
  expect(statistics.variance).toBeCloseTo(4)
})
