/*
 * Drives a 200 pixel wide row with the mouse and checks both its scroll offset and the clicks that
 * reach the button inside.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { expect, test, vi } from 'vitest'
import { dragSideways } from '#toolkit/drag_sideways.ts'
import { mouse } from '#toolkit/testing/hand.ts'

test('the mouse drags a row, and clicks only where it has stayed', async () => {
  const click = vi.fn()
  const root = createRoot(document.body)
  // Renders at once, so the row exists and its ref has run before the mouse goes down.
  flushSync(() =>
    root.render(
      <div ref={dragSideways} style={{ width: 200, overflow: 'auto hidden' }}>
        <button type="button" onClick={click} style={{ width: 1000, height: 100 }}>
          card
        </button>
      </div>,
    ),
  )
  await mouse.down(150, 50)
  await mouse.move(90, 50)
  await mouse.up()
  // From 150 to 90 the way is -60, and 0 - (-60) scrolls to 60.
  expect([document.querySelector('div')?.scrollLeft, click.mock.calls.length]).toEqual([60, 0])
  await mouse.down(150, 50)
  await mouse.up()
  expect(click).toHaveBeenCalledOnce()
  root.unmount()
})
