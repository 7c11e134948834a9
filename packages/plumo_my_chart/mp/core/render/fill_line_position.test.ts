/*
 * Checks that a line's area ends at zero or at the edge of the chart nearer to it.
 */
import { expect, test } from 'vitest'
import { getFillLinePosition } from '#packages/plumo_my_chart/mp/core/render/fill_line_position.ts'

const bounds = (min: number, max: number) => ({ min, max })

test.each([
  ['a line around zero', bounds(-5, 7), bounds(-9, 9), bounds(-10, 10), 0],
  ['lines above zero', bounds(2, 7), bounds(2, 9), bounds(1, 10), 1],
  ['lines below zero', bounds(-7, -2), bounds(-7, -2), bounds(-10, -1), -1],
  ['a line below zero beside one above it', bounds(-7, -2), bounds(-7, 9), bounds(-10, 10), 0],
])('the area of %s ends', (_, line, data, shown, end) => {
  // In the last row the line stays below zero, but the 9 of another line moves the end from 10 to
  // 0.
  expect(getFillLinePosition(line, data, shown)).toBe(end)
})
