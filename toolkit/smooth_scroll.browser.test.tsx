/*
 * Taps a wide button in a narrow row, whose click handler scrolls the row by `scrollSmoothly`.
 * Counting the clicks shows when taps are ignored: while scroll events come, and not merely
 * because a scroll was requested.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { scrollSmoothly } from '#toolkit/smooth_scroll.ts'
import { finger } from '#toolkit/testing/hand.ts'

afterEach(() => document.body.replaceChildren())

function showRow(length: number) {
  const row = document.body.appendChild(document.createElement('div'))
  row.style.cssText = 'width: 300px; overflow-x: auto'
  const onTap = vi.fn(() => scrollSmoothly(row, { left: 15_000 }))
  const items = row.appendChild(document.createElement('button'))
  items.style.cssText = `width: ${length}px; height: 100px`
  items.addEventListener('click', onTap)
  const { x, y } = row.getBoundingClientRect()
  return { row, onTap, x: x + 50, y: y + 50 }
}

test('a row that slides by takes no taps until it stands still', async () => {
  const { row, onTap, x, y } = showRow(20_000)
  const slides = new Promise((resolve) => row.addEventListener('scroll', resolve, { once: true }))
  await finger.tap(x, y)
  // Taps are ignored only from the first scroll event on, so the second tap must not come earlier.
  await slides
  await finger.down(x + 150, y)
  await finger.up()
  await expect.poll(() => row.scrollLeft).toBe(15_000)
  expect(onTap).toHaveBeenCalledTimes(1)
  await finger.tap(x, y)
  expect(onTap).toHaveBeenCalledTimes(2)
})

test('a row that has nowhere to go takes both of two quick taps', async () => {
  // At 100 pixels the button does not overflow the row of 300, so no scroll event blocks the
  // second tap.
  const { onTap, x, y } = showRow(100)
  await finger.doubleTap(x, y)
  await expect.poll(() => onTap.mock.calls.length).toBe(2)
})
