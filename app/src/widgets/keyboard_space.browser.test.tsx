/*
 * Follows the space kept for a keyboard while focus passes through three fields and the keyboard
 * opens, stays open and closes. Rendering and screen changes are flushed at once, so each height
 * can be read on the next line. Both cases share the remembered keyboard height, because it lives
 * in the component's module.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { expect, onTestFinished, test, vi } from 'vitest'
import { KeyboardSpace } from '#app/widgets/keyboard_space.tsx'
import { phoneScreen } from '#toolkit/screen.ts'

const closed = { ...phoneScreen.value, width: 360, height: 640, insetBottom: 20 }

test.each([
  { what: 'covers the page', open: { ...closed, keyboard: 300 }, space: 300 },
  { what: 'makes it lower', open: { ...closed, height: 340, keyboardBelow: 300 }, space: 0 },
])('keeps free what the keyboard covers, where it $what', async ({ open, space }) => {
  // As on a phone, where no mouse is.
  vi.stubGlobal('matchMedia', () => ({ matches: false }))
  onTestFinished(() => void vi.unstubAllGlobals())
  phoneScreen.value = closed
  const place = document.body.appendChild(document.createElement('div'))
  const root = createRoot(place)
  // A new key mounts a fresh component, which expects a keyboard again.
  const focus = (field: string) => flushSync(() => root.render(<KeyboardSpace key={field} />))
  const show = (screen: typeof closed) =>
    flushSync(() => {
      phoneScreen.value = screen
    })
  focus('first')
  // The guess is 280 in the first case, and the 300 learnt there in the second.
  expect(place.clientHeight).toBeGreaterThan(200)
  show(open)
  expect(place.clientHeight).toBe(space)
  // The keyboard stays open for the next field, and is closed there with the back key.
  focus('second')
  expect(place.clientHeight).toBe(space)
  show(closed)
  expect(place.clientHeight).toBe(20)
  focus('third')
  expect(place.clientHeight).toBe(300)
  root.unmount()
})
