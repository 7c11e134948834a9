/*
 * Mounts an `OverlayLayer` over a button that fills the frame, opens overlays and checks with
 * taps, keys and focus what they let through and how they close. Buttons record their names in
 * `tapped`, which starts empty in each test. The local `open` collects its handles in `opened`, so
 * that the cleanup can close what a test has left open before it unmounts the root.
 */
import type { ReactNode } from 'react'
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { OverlayLayer, type OverlayOptions, overlays } from '#toolkit/overlays.tsx'
import { finger } from '#toolkit/testing/hand.ts'

const dim = 'rgb(0 0 0 / 50%)'
let root: ReturnType<typeof createRoot>
let tapped: string[]

beforeEach(() => {
  tapped = []
  const frame = document.body.appendChild(document.createElement('div'))
  frame.style.cssText = 'position: fixed; inset: 0; overflow: hidden'
  root = createRoot(frame)
  const below = <Button name="below" style={{ width: '100%', height: '100%' }} />
  flushSync(() => root.render(<OverlayLayer>{below}</OverlayLayer>))
})
afterEach(async () => {
  // `splice(0)` also empties the list, so an index such as `opened[1]` counts the overlays of the
  // current test only.
  for (const handle of opened.splice(0)) {
    handle.close()
    await handle.closed
  }
  root.unmount()
  document.body.replaceChildren()
})

const opened: ReturnType<typeof overlays.open>[] = []
function open(view: Parameters<typeof overlays.open>[0], options?: OverlayOptions) {
  // `flushSync` renders the overlay before it returns, so a test can look for its elements at
  // once.
  const handle = flushSync(() => overlays.open(view, options))
  opened.push(handle)
  return handle
}

function Button({ name, style }: { name: string; style?: React.CSSProperties }) {
  return (
    <button type="button" style={style} onClick={() => tapped.push(name)}>
      {name}
    </button>
  )
}
const button = (name: string) => page.getByRole('button', { name, exact: true })
const texts = () => document.body.textContent.trim()

test('overlays close themselves, in any order', async () => {
  const first = open(<Button name="first" />, { barrier: dim })
  const second = open(
    ({ close }) => (
      <button type="button" onClick={close}>
        second
      </button>
    ),
    { barrier: dim },
  )
  // The lower overlay closes first, while the second still lies over it.
  first.close()
  await first.closed
  expect(texts()).toBe('belowsecond')
  await button('second').click()
  await second.closed
  await button('below').click()
  expect(tapped).toEqual(['below'])
})

test('a double tap opens a question, but does not answer it', async () => {
  const ask = () => open(<Button name="delete" style={{ height: 300 }} />, { barrier: dim })
  const asks = button('below').element()
  // Added beside the button's own handler, so the first tap both records 'below' and opens the
  // question; `once` keeps later clicks from opening another.
  asks.addEventListener('click', ask, { once: true })
  // Both taps hit the same point, where the delete button lies as soon as the question is open.
  // The second must not count as an answer.
  await finger.doubleTap(195, 422)
  expect(tapped).toEqual(['below'])
  // Clicks by keyboard and screen reader count at once.
  const answer = button('delete').element() as HTMLElement
  answer.click()
  await finger.tap(195, 422)
  expect(tapped).toEqual(['below', 'delete', 'delete'])
})

test('a tap beside a dialog that must be answered does not close it', async () => {
  open(<p>question</p>, { barrier: dim, closesOnTapBeside: false })
  await finger.tap(20, 20)
  // No event tells that an overlay stays open, so the test gives a wrong close time to show.
  await new Promise((resolve) => setTimeout(resolve, 400))
  expect(texts()).toContain('question')
  expect(tapped).toEqual([])
})

test('a dialog keeps touches, keys and focus, and gives the focus back', async () => {
  await button('below').click()
  const { closed } = open(<Button name="dialog" />, { barrier: dim, duration: 30_000 })
  // Drops the 'below' of the click above. `Button` reads the variable at each click and so fills
  // the new array.
  tapped = []
  for (let presses = 0; presses < 3; presses++) await userEvent.keyboard('{Tab}{Enter}')
  // The set ignores how many presses counted; what matters is that none reached the button below.
  expect(new Set(tapped)).toEqual(new Set(['dialog']))

  // The second of two quick taps does nothing.
  await finger.doubleTap(20, 20)
  // Finishes the animations by hand, so that `closed` need not wait for the 30 seconds of
  // `duration`.
  for (const animation of document.getAnimations()) animation.finish()
  await closed
  expect(tapped).not.toContain('below')
  // The click at the start gave `below` the focus, and it has to return there.
  expect(document.activeElement?.textContent).toBe('below')
})

test('Tab stays within a dialog, and Escape closes it also where the focus was lost', async () => {
  const { closed } = open(
    <>
      <Button name="one" />
      <Button name="two" />
    </>,
    { barrier: dim },
  )
  const names: unknown[] = []
  for (const keys of [
    '{Tab}',
    '{Tab}',
    '{Tab}',
    '{Shift>}{Tab}{/Shift}',
    '{Shift>}{Tab}{/Shift}',
  ]) {
    await userEvent.keyboard(keys)
    names.push(document.activeElement?.textContent)
  }
  // Forwards the focus wraps from two to one, backwards from one to two, without leaving the
  // dialog.
  expect(names).toEqual(['one', 'two', 'one', 'two', 'one'])
  const { activeElement } = document
  // Takes the focus out of the dialog, so that Escape is no longer pressed on an element inside
  // it.
  if (activeElement instanceof HTMLElement) activeElement.blur()
  await userEvent.keyboard('{Escape}')
  await closed
})

test('a toast lets touches through', async () => {
  open(<p>toast</p>, { touchable: false })
  await finger.tap(195, 422)
  expect(tapped).toEqual(['below'])
})

test('the back key goes to the top overlay that wants it', async () => {
  // Nothing is open yet, so the back key is left to the caller.
  expect(overlays.back()).toBe(false)
  const onBack = vi.fn()
  const sheet = open(<p>sheet</p>, { barrier: dim })
  open(<p>question</p>, { barrier: dim, onBack })
  open(<p>toast</p>, { touchable: false })
  // Passes over the toast to the question, whose `onBack` is a mock that closes nothing; hence the
  // question is still there.
  overlays.back()
  expect(onBack).toHaveBeenCalledOnce()
  expect(texts()).toContain('question')
  // The question, opened second. With it gone, Escape reaches the sheet.
  opened[1]?.close()
  await userEvent.keyboard('{Escape}')
  await sheet.closed
  // A toast alone does not take the back key, and it stays open.
  expect(overlays.back()).toBe(false)
  expect(texts()).toBe('belowtoast')
})

function Broken(): ReactNode {
  throw new Error('broken')
}

test('an overlay that fails can be closed, and the app goes on', async () => {
  // React logs the error of a component that throws; the mock keeps this expected one out of the
  // output.
  vi.spyOn(console, 'error').mockImplementation(() => {})
  // Taps beside are off and `onBack` does nothing, which leaves the button shown in place of the
  // broken view as the way out.
  const { closed } = open(<Broken />, { barrier: dim, closesOnTapBeside: false, onBack: () => {} })
  await button('返回').click()
  await closed
  await button('below').click()
  expect(tapped).toEqual(['below'])
})
