/*
 * Drives finger, mouse and wheel input through `useGestures` and compares what the handlers
 * report. `Area` is a plain square that carries the hook; the handlers made by `tell` and `motion`
 * append lines to the shared log `told`, which `beforeEach` empties. `story` reads that log
 * without repeats, because the number of moves is not fixed. An area must be shown before a finger
 * comes down, and what follows a gesture later, such as a click or a timer, is polled for.
 */
import type { ReactNode } from 'react'
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { type GestureHandlers, type Gestures, useGestures } from '#toolkit/gestures.ts'
import { finger, mouse } from '#toolkit/testing/hand.ts'

let root: ReturnType<typeof createRoot>
let told: string[]
let lastPointer = 0
// Keeps the id that the browser gave the pointer, so that a test can cancel that very pointer.
window.addEventListener('pointerdown', ({ pointerId }) => {
  lastPointer = pointerId
})

beforeEach(() => {
  told = []
  document.body.style.margin = '0'
  root = createRoot(document.body.appendChild(document.createElement('div')))
})
// Detaches the areas and empties the container, which itself stays in the body. Being empty, it
// has no height and no inner div, so the next area still lies at the top and `div div` finds it.
afterEach(() => root.unmount())

/**
 * Synchronous, so that the ref has attached its listeners when this returns, and a handler can
 * change the page before the browser sends its next event.
 */
const show = (view: ReactNode) => flushSync(() => root.render(view))
const tell = (what: string) => () => told.push(what)
const motion = (name: string): GestureHandlers => ({
  onStart: tell(`${name} starts`),
  onMove: ({ scale }) => told.push(scale === 1 ? `${name} moves` : `${name} ×${scale.toFixed(1)}`),
  onEnd: tell(`${name} ends`),
})
/** The log without consecutive repetitions. */
const story = () => told.filter((line, index) => line !== told[index - 1])

function Area({
  size = 300,
  children,
  ...gestures
}: Gestures & { size?: number; children?: ReactNode }) {
  return (
    <div ref={useGestures(gestures)} style={{ width: size, height: size, background: '#ccc' }}>
      {children}
    </div>
  )
}

test('tells taps where they happen, by finger and by mouse', async () => {
  const onTap = vi.fn()
  show(<Area onTap={onTap} />)
  await finger.tap(50, 60)
  await mouse.down(50, 60)
  // About 1.4 pixels away, within the mouse slop of 3, so the press remains a tap.
  await mouse.move(51, 61)
  await mouse.up()
  expect(onTap).toHaveBeenCalledTimes(2)
  for (const [at] of onTap.mock.calls) {
    // A precision of -0.5 allows a difference of about 1.6, enough for the pixel that the mouse
    // has moved.
    expect(at.x).toBeCloseTo(50, -0.5)
    expect(at.y).toBeCloseTo(60, -0.5)
  }
})

test('what a tap brings under the finger is not tapped with it', async () => {
  const undo = (
    <button type="button" style={{ position: 'fixed', inset: 0 }} onClick={tell('undone')}>
      Undo
    </button>
  )
  const area = (children?: ReactNode) => (
    <div>
      <Area onTap={() => show(area(undo))} />
      {children}
    </div>
  )
  show(area())
  await finger.tap(50, 60)
  await expect.element(page.getByRole('button')).toBeVisible()
  expect(told).toEqual([])
  await finger.tap(50, 60)
  await expect.poll(() => told).toEqual(['undone'])
})

test('a tap closes the keyboard of a text field, but not of one that it has opened', async () => {
  const field = page.getByRole('textbox')
  const open = () => field.element().focus()
  const tapArea = async (onTap: () => void) => {
    // The click comes after the mouse press, which is what could move the focus. Checking before
    // it would prove nothing.
    const clicked = new Promise((resolve) =>
      window.addEventListener('click', resolve, { once: true }),
    )
    show(
      <>
        <Area onTap={onTap} />
        <input />
      </>,
    )
    await finger.tap(50, 60)
    await clicked
  }
  await tapArea(open)
  await expect.element(field).toHaveFocus()
  // The field had the focus before this tap and does not contain the tapped area, so the mouse
  // press blurs it. In the first tap the field got the focus during the tap and kept it.
  await tapArea(() => {})
  await expect.element(field).not.toHaveFocus()
})

test('two quick taps are a double tap and two slow ones are not, however late they come', async () => {
  // The clock of the events stays real while timers stand still, so the result must come from the
  // time stamps.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  show(<Area onTap={tell('tap')} onDoubleTap={tell('double')} />)
  await finger.doubleTap(50, 50)
  expect(told).toEqual(['double'])
  await finger.doubleTap(50, 50, 0.6)
  // The second press clears the pending timer of the first tap. The second tap comes too late for
  // a double tap, so it tells the first one and then waits for its own 300 ms.
  expect(told).toEqual(['double', 'tap'])
  vi.advanceTimersByTime(300)
  expect(told).toEqual(['double', 'tap', 'tap'])
  vi.useRealTimers()
})

test('a resting finger is a long press, goes on as one, and opens no menu', async () => {
  // Runs on the window, after the listener of the area, and so returns whether the area has
  // prevented the menu.
  const menu = vi.fn((event: Event) => event.defaultPrevented)
  window.addEventListener('contextmenu', menu)
  show(
    <Area onTap={tell('tap')} pan={motion('pan')} longPress={{ ...motion('press'), after: 100 }} />,
  )
  await finger.down(50, 50)
  await expect.poll(() => told).toEqual(['press starts'])
  // Far beyond the slop, but the long press has already begun, so the movement is its own and
  // starts no pan.
  await finger.move(150, 50)
  await finger.up()
  expect(story()).toEqual(['press starts', 'press moves', 'press ends'])

  await userEvent.click(document.body, { button: 'right', position: { x: 50, y: 50 } })
  expect(menu).toHaveReturnedWith(true)
  expect(menu).not.toHaveReturnedWith(false)
  window.removeEventListener('contextmenu', menu)
})

test('a pan loses no way but the slop, tells its velocity, and presses no button on its way', async () => {
  let way = 0
  const onEnd = vi.fn()
  const onMove = ({ dx }: { dx: number }) => {
    way += dx
  }
  show(
    <Area onTap={tell('tap')} pan={{ onMove, onEnd }}>
      <button type="button" style={{ width: 300, height: 300 }} onClick={tell('click')} />
    </Area>,
  )
  await mouse.down(50, 50)
  for (let x = 60; x <= 250; x += 10) await mouse.move(x, 50)
  await mouse.up()
  // From 50 to 250 are 200 pixels, less the mouse slop of 3. The first move, to 60, counts from 53
  // and gives 7; the other 19 give 10 each.
  expect(way).toBeCloseTo(197, -0.5)
  // A precision of -2 allows a difference of 50 pixels per second.
  expect(onEnd.mock.lastCall?.[0].velocityX).toBeCloseTo(1000, -2)
  expect(told).toEqual([])

  // A press without movement is left to the button: the area tells no tap for a control inside it,
  // and the click is not swallowed.
  await mouse.down(50, 50)
  await mouse.up()
  expect(told).toEqual(['click'])
})

test('each change in the number of fingers ends one gesture and starts the next', async () => {
  show(<Area pan={motion('pan')} pinch={motion('pinch')} />)
  await finger.down(100, 100)
  await finger.move(150, 100)
  await finger.down(200, 100, 2)
  // The fingers were 50 pixels apart when the pinch began and are now 100 apart, hence ×2.0.
  await finger.move(250, 100, 2)
  await finger.up(2)
  await finger.move(100, 100)
  await finger.up()
  expect(story()).toEqual([
    ...['pan starts', 'pan moves', 'pan ends'],
    ...['pinch starts', 'pinch ×2.0', 'pinch ends'],
    ...['pan starts', 'pan moves', 'pan ends'],
  ])
})

test('the innermost area that can use a gesture gets it', async () => {
  show(
    <Area onTap={tell('outer tap')} pan={motion('outer')} pinch={motion('pinch')}>
      <Area size={150} onTap={tell('inner tap')} pan={{ ...motion('inner'), axis: 'x' }} />
    </Area>,
  )
  const acts: [string[], () => Promise<unknown>][] = [
    [['inner tap'], () => finger.tap(50, 50)],
    [['outer tap'], () => finger.tap(250, 50)],
    [['inner starts', 'inner moves', 'inner ends'], () => swipe(100, 50)],
    [['outer starts', 'outer moves', 'outer ends'], () => swipe(50, 100)],
  ]
  for (const [expected, act] of acts) {
    told = []
    await act()
    expect(story()).toEqual(expected)
  }
  async function swipe(x: number, y: number) {
    await finger.down(50, 50)
    await finger.move(x, y)
    await finger.up()
  }
})

test('inside a scroller one finger scrolls and two fingers pinch', async () => {
  show(
    <div id="scroller" style={{ width: 300, overflowX: 'scroll' }}>
      <Area size={1000} onTap={tell('tap')} pinch={motion('pinch')} />
    </div>,
  )
  const scroller = document.getElementById('scroller') as HTMLElement
  await finger.down(100, 100)
  await finger.down(150, 100, 2)
  for (let x = 160; x <= 250; x += 10) await finger.move(x, 100, 2)
  // The spread has grown from 50 to 150 pixels. Lifting one finger ends the pinch, and without a
  // `pan` the other starts nothing.
  await finger.up(2)
  await finger.up()
  expect(told.at(0)).toBe('pinch starts')
  expect(told.at(-2)).toBe('pinch ×3.0')
  expect(told.at(-1)).toBe('pinch ends')
  expect(scroller.scrollLeft).toBe(0)

  told = []
  await finger.down(250, 100)
  for (let x = 240; x >= 100; x -= 10) await finger.move(x, 100)
  await finger.up()
  await expect.poll(() => scroller.scrollLeft).toBeGreaterThan(50)
  // Without a `pan`, `touch-action` leaves the finger to the browser, so the area reports neither
  // a tap nor a pinch.
  expect(told).toEqual([])
})

test('a handle has the finger at once, and learns whether it was lifted or taken away', async () => {
  let way = 0
  const handle: Gestures['pan'] = {
    atOnce: true,
    onStart: tell('handle starts'),
    onMove({ dx }) {
      way += dx
    },
    onEnd: ({ isCancelled }) => told.push(isCancelled ? 'taken' : 'lifted'),
  }
  show(
    <Area pan={motion('outer')}>
      <Area size={150} pan={handle} />
    </Area>,
  )
  await finger.down(50, 50)
  expect(told).toEqual(['handle starts'])
  await finger.move(54, 50)
  await finger.move(60, 50)
  // 4 and 6 pixels: even the first move, which is shorter than the finger slop of 10, counts in
  // full.
  expect(way).toBeCloseTo(10, -0.5)
  await finger.up()
  await finger.down(50, 50)
  // A cancelled pointer is released without a lift time, which makes `isCancelled` true. The `up`
  // after it finds no finger and tells no second end.
  window.dispatchEvent(new PointerEvent('pointercancel', { pointerId: lastPointer }))
  await finger.up()
  expect(told).toEqual(['handle starts', 'lifted', 'handle starts', 'taken'])
})

test('an area that goes away in the middle of a gesture still tells its end', async () => {
  show(<Area pan={motion('pan')} />)
  await finger.down(50, 50)
  await finger.move(100, 50)
  // Removing the element runs the cleanup of the ref, and `detach` ends the running pan.
  show(null)
  expect(story()).toEqual(['pan starts', 'pan moves', 'pan ends'])
  await finger.up()
})

test.each([
  { ctrlKey: true, wheelPinches: false },
  { ctrlKey: false, wheelPinches: true },
])('the wheel pinches: %o', async ({ ctrlKey, wheelPinches }) => {
  show(<Area pinch={motion('pinch')} wheelPinches={wheelPinches} />)
  const event = new WheelEvent('wheel', {
    deltaY: -100,
    ctrlKey,
    cancelable: true,
    bubbles: true,
  })
  document.body.querySelector('div div')?.dispatchEvent(event)
  expect(event.defaultPrevented).toBe(true)
  // The delta of -100 is clamped to -25, and 0.99 to the power of -25 is about 1.29. The end
  // follows when the wheel has rested for 200 ms.
  await expect.poll(() => told).toEqual(['pinch starts', 'pinch ×1.3', 'pinch ends'])
})

test('what the wheel rolls keeps it from the page around', () => {
  const onRoll = vi.fn()
  show(<Area onRoll={onRoll} />)
  const event = new WheelEvent('wheel', { deltaX: 5, deltaY: -100, cancelable: true })
  document.body.querySelector('div div')?.dispatchEvent(event)
  // The larger of the two deltas is passed on, with its sign.
  expect(onRoll).toHaveBeenCalledWith(-100)
  expect(event.defaultPrevented).toBe(true)
})
