import { expect, test } from 'vitest'
import { phoneScreen, watchScreen } from '#toolkit/screen.ts'

test('tells the size and the insets of the phone frame, not of the window', async () => {
  const frame = document.body.appendChild(document.createElement('div'))
  frame.style.cssText =
    'width: 300px; height: 500px; --inset-top: 40px; --inset-bottom: env(none, 24px)'
  const heights: number[] = []
  phoneScreen.listen(({ height }) => heights.push(height))
  watchScreen(frame)
  expect(phoneScreen.value).toEqual({
    width: 300,
    height: 500,
    insetTop: 40,
    insetBottom: 24,
    keyboard: 0,
  })
  frame.style.height = '400px'
  await expect.poll(() => heights).toEqual([500, 400])
})

test('takes no screen that is higher than the window for one with a keyboard', () => {
  const frame = document.body.appendChild(document.createElement('div'))
  frame.style.height = `${window.innerHeight + 100}px`
  watchScreen(frame)
  expect(phoneScreen.value.keyboard).toBe(0)
})
