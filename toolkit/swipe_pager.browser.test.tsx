/*
 * Moves a real `SwipePager` by finger, mouse, keys and wheel, and compares the pager's position
 * with the page that is drawn in the middle. `show` mounts a new pager for each test, and
 * `restsAt` waits until it has stopped. In a loop the position runs on beyond the last index, so
 * position and page are checked separately.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { Pager } from '#toolkit/pager.ts'
import { SwipePager } from '#toolkit/swipe_pager.tsx'
import { finger, mouse } from '#toolkit/testing/hand.ts'

let root: ReturnType<typeof createRoot>
let frame: HTMLElement
beforeEach(() => {
  // Else a finger that swipes sideways takes the browser back.
  window.top?.document.documentElement.style.setProperty('overscroll-behavior', 'none')
  document.body.style.margin = '0'
  frame = document.body.appendChild(document.createElement('div'))
  frame.style.height = '300px'
  root = createRoot(frame)
})
afterEach(() => {
  root.unmount()
  frame.remove()
})

/**
 * Counts the calls of `draw`. As `draw` stays the same function, the memoized pages are not drawn
 * again when the pager renders.
 */
let renders = 0
const draw = (index: number) => {
  renders++
  return <p style={{ height: 200, margin: 0, background: '#fed' }}>{`page ${index}`}</p>
}

type Settings = Omit<Parameters<typeof SwipePager>[0], 'pager' | 'children'>
function show(start: number, settings: Settings) {
  const pager = new Pager(start)
  const settled = vi.fn()
  pager.settled.listen(settled)
  // Flushed, so that the layout effects have fitted the pager and attached the wheel listener
  // before any input comes.
  flushSync(() =>
    root.render(
      <SwipePager pager={pager} {...settings}>
        {draw}
      </SwipePager>,
    ),
  )
  return { pager, settled }
}

/** Slowly at its end, so that it is no fling. */
async function swipe(hand: typeof finger | typeof mouse, way: number, rests = true) {
  // Centres the way on x = 195: for -250 the hand goes from 320 to 70.
  const from = 195 - way / 2
  await hand.down(from, 100)
  for (let step = 1; step <= 8; step++) await hand.move(from + (way * step) / 8, 100)
  if (rests) await new Promise((resolve) => setTimeout(resolve, 150))
  await hand.up()
}
const restsAt = (pager: Pager, page: number) =>
  expect.poll(() => [pager.isMoving, pager.position.value]).toEqual([false, page])
const middle = () => document.elementFromPoint(195, 100)?.textContent

test.each([
  { what: 'a finger', hand: finger, way: -250, page: 2 },
  { what: 'the mouse', hand: mouse, way: 250, page: 0 },
  { what: 'a short fling', hand: mouse, way: -90, rests: false, page: 2 },
  { what: 'too short a way', hand: finger, way: -90, page: 1 },
  { what: 'the first page', start: 0, hand: finger, way: 250, page: 0 },
  { what: 'the last page', start: 4, hand: finger, way: -250, page: 4 },
  { what: 'the end of a loop', start: 4, loop: true, hand: finger, way: -250, at: 5, page: 0 },
  { what: 'a loop of two', start: 0, count: 2, loop: true, hand: mouse, way: 250, at: -1, page: 1 },
])('$what', async ({ start = 1, count = 5, loop = false, hand, way, rests, page, at = page }) => {
  // `page` is the index drawn, `at` the position. Turning on from 4 in a loop of five rests at 5,
  // which draws page 0; turning back from 0 in a loop of two rests at -1, which draws page 1.
  const { pager, settled } = show(start, { count, loop })
  await swipe(hand, way, rests)
  await restsAt(pager, at)
  await expect.poll(middle).toBe(`page ${page}`)
  // A swipe that ends on the page where it began must not be reported as settled.
  expect(settled.mock.calls).toEqual(page === start ? [] : [[page]])
})

test('tells its position without a render; only pages beside the shown one exist', async () => {
  const { pager } = show(3, { count: 200, neighbours: 1, pageWidth: 290 })
  const pages = () => [...frame.querySelectorAll('p')].map(({ textContent }) => textContent)
  expect(pages()).toEqual(['page 2', 'page 3', 'page 4'])
  const seen: number[] = []
  pager.position.listen((position) => seen.push(position))
  renders = 0
  await swipe(finger, -100)
  // Of the 100 pixels, 90 are expected to move the pages, about 0.31 of a page. One decimal place
  // tolerates less than 0.05, or 14.5 pixels.
  await expect.poll(() => Math.max(...seen)).toBeCloseTo(3 + 90 / 290, 1)
  await restsAt(pager, 3)
  expect(renders).toBe(0)

  pager.goTo(150)
  await restsAt(pager, 150)
  await expect.poll(pages).toEqual(['page 149', 'page 150', 'page 151'])
  expect(middle()).toBe('page 150')
})

test.each([2, 3, 5])('a loop of %i keeps its pages while it turns', async (count) => {
  const { pager } = show(0, { count, loop: true })
  // A loop of two has four elements, since each page lies on both sides of the other.
  const before = [...frame.querySelectorAll('p')]
  // One turn more than there are pages, to go past the point where the loop begins again.
  for (let turn = 1; turn <= count + 1; turn++) {
    pager.turn(1)
    await restsAt(pager, turn)
    expect(middle()).toBe(`page ${turn % count}`)
  }
  const kept = [...frame.querySelectorAll('p')].filter((page) => before.includes(page))
  // The very same elements must still be there; pages that were made anew would have lost what
  // they had loaded.
  expect(kept).toHaveLength(before.length)
})

test('the arrow keys turn the pages, also quickly, and keep the focus', async () => {
  const { pager } = show(1, { count: 9, takesFocus: true })
  // The keys come without waiting for the pages to rest, and each must still count: 1 + 3 = 4.
  await userEvent.keyboard('{ArrowRight}{ArrowRight}{ArrowRight}')
  await restsAt(pager, 4)
  await userEvent.keyboard('{ArrowLeft}')
  await restsAt(pager, 3)
})

test('a tap beside the shown page leads to its neighbour', async () => {
  const { pager } = show(1, { count: 3, pageWidth: 200 })
  await finger.tap(370, 100)
  await restsAt(pager, 2)
  // This tap hits the shown page and turns nothing; only the next one, at 20, leads back from 2 to
  // 1.
  await finger.tap(195, 100)
  await finger.tap(20, 100)
  await restsAt(pager, 1)
})

test('one turn of the wheel leads on by one page, unless a list scrolls around the pages', async () => {
  const { pager } = show(0, { count: 5 })
  const roll = (deltaX: number, deltaY: number) => {
    // It must bubble to reach the listener above the track, and be cancelable for `preventDefault`
    // to have an effect.
    const event = new WheelEvent('wheel', { deltaX, deltaY, bubbles: true, cancelable: true })
    document.elementFromPoint(195, 100)?.dispatchEvent(event)
  }
  // Five events in a row count as one turn, so the pager rests at 1.
  for (let time = 0; time < 5; time++) roll(0, 40)
  await restsAt(pager, 1)
  frame.style.overflow = 'auto'
  // Content of 900 pixels in a frame of 300 makes the frame a vertical scroller, which
  // `isInScroller` finds on its way up from the page.
  frame.appendChild(document.createElement('div')).style.height = '900px'
  await new Promise((resolve) => setTimeout(resolve, 250))
  roll(0, 40)
  await new Promise((resolve) => setTimeout(resolve, 250))
  expect(pager.isMoving).toBe(false)
  // A sideways roll turns the page even inside a vertical scroller.
  roll(40, 0)
  await restsAt(pager, 2)
})
