/*
 * Presses a real `PMActionButton` with a finger and a mouse, and watches the opacity of its first
 * child and the calls of `onPressed`. The tests share one root, which is emptied after each, and
 * `markPresses` is set up on the document before the first button is shown.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { afterEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { PMActionButton } from '#app/components/standard/standard_button_widget.tsx'
import { markPresses } from '#toolkit/press_marks.ts'
import { finger, mouse } from '#toolkit/testing/hand.ts'

const root = createRoot(document.body.appendChild(document.createElement('div')))
markPresses(document)
afterEach(() => flushSync(() => root.render(null)))

function show(disable: boolean) {
  const onPressed = vi.fn()
  flushSync(() =>
    root.render(
      <PMActionButton
        height={44}
        width={220}
        title="保存"
        disable={disable}
        onPressed={onPressed}
      />,
    ),
  )
  const button = page.getByRole('button').element()
  const { left, top } = button.getBoundingClientRect()
  const tint = () => Number(getComputedStyle(button.firstElementChild as Element).opacity)
  return { onPressed, tint, x: left + 30, y: top + 20 }
}

test.each([
  ['finger', finger],
  ['mouse', mouse],
])('darkens under a %s; leaving it is no tap', async (_, hand) => {
  const { onPressed, tint, x, y } = show(false)
  await hand.down(x, y)
  await expect.poll(tint).toBeCloseTo(0.05)
  // Well outside the button, which is 44 high, so lifting there must not count as a tap.
  await hand.move(x, y + 200)
  await expect.poll(tint).toBe(0)
  await hand.up()
  expect(onPressed).not.toHaveBeenCalled()
  await hand.down(x, y)
  await hand.up()
  // One call without arguments: the click event is not passed on.
  await expect.poll(() => onPressed.mock.calls).toEqual([[]])
})

test('a disabled button does not react', async () => {
  const { onPressed, tint, x, y } = show(true)
  await finger.down(x, y)
  // A fixed wait, because polling for 0 would succeed before a tint had time to appear.
  await new Promise((resolve) => setTimeout(resolve, 300))
  expect(tint()).toBe(0)
  await finger.up()
  await mouse.down(x, y)
  await mouse.up()
  expect(onPressed).not.toHaveBeenCalled()
})
