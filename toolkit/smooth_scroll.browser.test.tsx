import { afterEach, expect, test, vi } from 'vitest'
import { scrollSmoothly } from '#toolkit/smooth_scroll.ts'
import { finger } from '#toolkit/testing/hand.ts'

afterEach(() => document.body.replaceChildren())

test.each([
  { what: 'moves lets the second one pass by', length: 2000, taps: 1, end: 500 },
  { what: 'has nowhere to go takes both', length: 100, taps: 2, end: 0 },
])('of two quick taps, a row that $what', async ({ length, taps, end }) => {
  const row = document.body.appendChild(document.createElement('div'))
  row.style.cssText = 'width: 300px; overflow-x: auto'
  const onTap = vi.fn(() => scrollSmoothly(row, { left: 500 }))
  const items = row.appendChild(document.createElement('button'))
  items.style.cssText = `width: ${length}px; height: 100px`
  items.addEventListener('click', onTap)
  const { x, y } = row.getBoundingClientRect()
  await finger.doubleTap(x + 50, y + 50)
  await expect.poll(() => onTap.mock.calls.length).toBe(taps)
  await expect.poll(() => row.scrollLeft).toBe(end)
  expect(onTap).toHaveBeenCalledTimes(taps)
})
