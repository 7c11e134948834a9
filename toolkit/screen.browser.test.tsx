/*
 * Drives `watchScreen` with plain elements of a set size and reads what it publishes in
 * `phoneScreen`. The height of the keyboard depends on the screen before and on the focus, so the
 * steps of the first test must keep their order. Frames stay in the document, and module state
 * passes from one test to the next.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { phoneScreen, upright, watchScreen } from '#toolkit/screen.ts'

test('tells a keyboard below the screen from a phone that is turned or shared', async () => {
  // As on a phone, where no mouse is.
  vi.stubGlobal('matchMedia', () => ({ matches: false }))
  onTestFinished(() => void vi.unstubAllGlobals())
  const frame = document.body.appendChild(document.createElement('div'))
  const field = document.body.appendChild(document.createElement('input'))
  const resize = async (width: number, height: number) => {
    // The size arrives through a `ResizeObserver`, so the result is read only after it has been
    // published.
    frame.style.cssText = `width: ${width}px; height: ${height}px`
    await expect.poll(() => phoneScreen.value).toMatchObject({ width, height })
    return phoneScreen.value.keyboardBelow
  }
  frame.style.cssText = 'width: 360px; height: 640px'
  watchScreen(frame)
  field.focus({ preventScroll: true })
  expect(await resize(360, 340)).toBe(300)
  expect(upright(phoneScreen.value)).toMatchObject({ width: 360, height: 640 })
  // It grows, and closes after the field has lost the focus.
  expect(await resize(360, 290)).toBe(350)
  field.blur()
  expect(await resize(360, 340)).toBe(300)
  expect(await resize(360, 640)).toBe(0)
  // It slides in, and the screen follows it.
  field.focus({ preventScroll: true })
  // At 580 only 60 pixels are missing, less than the 100 of a keyboard, but the focused field
  // keeps 640 as the whole height.
  for (const height of [580, 520, 460, 400]) await resize(360, height)
  expect(await resize(360, 340)).toBe(300)
  field.blur()
  for (const height of [400, 460, 520, 580]) await resize(360, height)
  expect(await resize(360, 640)).toBe(0)
  // Another app takes half of the screen.
  expect(await resize(360, 320)).toBe(0)
  expect(await resize(360, 640)).toBe(0)

  field.focus({ preventScroll: true })
  expect(await resize(640, 340)).toBe(0)
  expect(await resize(360, 640)).toBe(0)
  // Turned while the keyboard is open.
  expect(await resize(360, 340)).toBe(300)
  // The former width, 360, is now the whole height, and 360 - 160 = 200.
  expect(await resize(640, 160)).toBe(200)
  expect(await resize(360, 340)).toBe(300)
})

test('tells the size and the insets of the phone frame, not of the window', async () => {
  const frame = document.body.appendChild(document.createElement('div'))
  // `env(none, 24px)` resolves to its fallback, which shows that insets are read from the computed
  // style.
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
    keyboardBelow: 0,
  })
  frame.style.height = '400px'
  await expect.poll(() => heights).toEqual([500, 400])
})

test('takes no screen that is higher than the window for one with a keyboard', () => {
  const frame = document.body.appendChild(document.createElement('div'))
  // The frame's end lies below the viewport, but the viewport itself is not smaller.
  frame.style.height = `${window.innerHeight + 100}px`
  watchScreen(frame)
  expect(phoneScreen.value.keyboard).toBe(0)
})
