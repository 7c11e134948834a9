/*
 * Checks the size to which photos are reduced, and that small ones are left alone.
 */
import { expect, test } from 'vitest'
import { smallerSize } from '#app/pages/template/template_video/util/image_resizer.ts'

// Fractions are cut off: 601 × 2000 gives 600 × 2000 / 601, so 1996.
test.each([
  [4000, 3000, 800, 600],
  [3000, 4000, 600, 800],
  [601, 601, 600, 600],
  [601, 2000, 600, 1996],
  [2500, 500, 2000, 500],
  [10_000, 1000, 2000, 600],
])('a photo of %i × %i is sent with %i × %i', (width, height, newWidth, newHeight) => {
  expect(smallerSize({ width, height })).toEqual({ width: newWidth, height: newHeight })
})

test('a small photo stays as it is', () => {
  expect(smallerSize({ width: 600, height: 2000 })).toBe(undefined)
})
