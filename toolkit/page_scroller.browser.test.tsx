/*
 * Drives a real `PageScroller` with taps and finger gestures and checks what `PageScroll` reports
 * against the sizes fixed here. Each test gets a new `scroll`, an empty `renders` and a newly
 * mounted `Mine`, which holds the shown tab as state: a tap on a bar button and a finished swipe
 * both go through its `setTab`. Jumps update the offsets before they return, so they are checked
 * at once, while gestures and native scrolling have to be polled.
 */
import { useState } from 'react'
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { PageScroll, PageScroller } from '#toolkit/page_scroller.tsx'
import { finger } from '#toolkit/testing/hand.ts'

const headerHeight = 173
const barHeight = 40
const pageHeight = 600
const names = ['long', 'short', 'middle']
const heights = { long: 3000, short: 50, middle: 1500 }

let root: ReturnType<typeof createRoot>
let frame: HTMLElement
let scroll: PageScroll
/**
 * Gets a name each time a `List` renders, which shows which tabs were made and that scrolling
 * renders nothing.
 */
let renders: string[]

beforeEach(() => {
  // Else a finger that swipes sideways takes the browser back.
  window.top?.document.documentElement.style.setProperty('overscroll-behavior', 'none')
  // Without the margin the frame starts at the window's corner, so finger coordinates and measured
  // rectangles count from the frame's own top.
  document.body.style.margin = '0'
  frame = document.body.appendChild(document.createElement('div'))
  frame.style.height = `${pageHeight}px`
  scroll = new PageScroll()
  renders = []
  root = createRoot(frame)
  show()
})
afterEach(() => {
  root.unmount()
  frame.remove()
})

/**
 * `flushSync` also runs the layout effects, so `scroll` is attached, or the lock applied, when
 * this returns. A second call updates the mounted page and keeps its tab.
 */
const show = (locked = false) => flushSync(() => root.render(<Mine locked={locked} />))

function Mine({ locked = false, barFloats = false }) {
  const [tab, setTab] = useState(0)
  return (
    <PageScroller
      scroll={scroll}
      // The margins count, too.
      header={<div style={{ height: headerHeight - 48, marginTop: 48 }}>header</div>}
      bar={
        <div style={{ height: barHeight, background: '#fff' }}>
          {names.map((name, index) => (
            <button key={name} type="button" onClick={() => setTab(index)}>
              {name}
            </button>
          ))}
        </div>
      }
      barFloats={barFloats}
      tab={tab}
      onTab={setTab}
      locked={locked}
    >
      <List name="long" />
      <List name="short" />
      <List name="middle" />
    </PageScroller>
  )
}

function List({ name }: { name: keyof typeof heights }) {
  renders.push(name)
  return (
    <div style={{ height: heights[name], background: 'linear-gradient(#fed, #643)' }}>
      {name} list
    </div>
  )
}

const tap = (name: string) => page.getByRole('button', { name }).click()
const offsets = () => [scroll.headerOffset, scroll.innerOffset]

async function drag(from: [number, number], to: [number, number], end = finger.up) {
  await finger.down(...from)
  for (let step = 1; step <= 10; step++) {
    // Ten equal steps: from 500 to 100 the first move goes to 460.
    const at = (index: 0 | 1) => from[index] + ((to[index] - from[index]) * step) / 10
    await finger.move(at(0), at(1))
  }
  // The finger rests before it lifts, so the distance decides and not the speed of the last moves.
  await new Promise((resolve) => setTimeout(resolve, 150))
  await end()
}

test('takes the header away first and then moves the tab under the bar', async () => {
  const seen: number[][] = []
  // The listener is called at once, which puts [0, 0] first in `seen` before the finger moves.
  scroll.onScroll(() => seen.push(offsets()))
  await drag([200, 500], [200, 100])
  await expect.poll(() => scroll.innerOffset).toBeGreaterThan(100)
  expect(seen[0]).toEqual([0, 0])
  // The two offsets share one `scrollTop`: at 100 they are [100, 0], at 300 they are [173, 127].
  // The inner one may leave zero only when the header has gone entirely.
  expect(seen.every(([header = 0, inner]) => header === headerHeight || inner === 0)).toBe(true)
  expect(renders).toEqual(['long'])
  const bar = page.getByRole('button', { name: 'long' }).element().getBoundingClientRect()
  expect(bar.top).toBeLessThan(barHeight)
})

test('jumps to an offset of the shown tab, or to its end, and back to the top', () => {
  scroll.jumpInner(98)
  expect(offsets()).toEqual([headerHeight, 98])
  scroll.jumpInner(100_000)
  // The content is 173 + 40 + 3000 high and the frame shows 600, so `scrollTop` stops at 2613: 173
  // for the header and 2440 within the tab.
  expect(offsets()).toEqual([headerHeight, heights.long + barHeight - pageHeight])
  scroll.jumpInner(0)
  expect(scroll.isHeaderGone).toBe(true)
  scroll.toTop()
  expect(offsets()).toEqual([0, 0])
  expect(scroll.isHeaderGone).toBe(false)
})

test('puts each tab back to where it was left', async () => {
  scroll.jumpInner(500)
  await tap('short')
  // The short list was never scrolled, so it begins right below the bar. The header must stay away
  // although the list has only 50 pixels.
  expect(offsets()).toEqual([headerHeight, 0])
  await tap('middle')
  scroll.jumpInner(300)
  await tap('long')
  expect(offsets()).toEqual([headerHeight, 500])
  await tap('middle')
  expect(offsets()).toEqual([headerHeight, 300])
  // Compared as sets, since each tab change renders the lists made so far once more.
  expect(new Set(renders)).toEqual(new Set(names))

  // Index 2 is the shown tab and jumps to its beginning at once; index 0 only loses its stored
  // 500, which shows when it is tapped.
  scroll.restartTabs(0, 2)
  expect(offsets()).toEqual([headerHeight, 0])
  await tap('long')
  expect(offsets()).toEqual([headerHeight, 0])

  scroll.jumpInner(500)
  await tap('middle')
  // Clears the offsets of all tabs, so "long" does not return to 500, and the header stays in
  // view.
  scroll.toTop()
  await tap('long')
  expect(offsets()).toEqual([0, 0])
})

test('a swipe shows the neighbour where it was left, and hides it again', async () => {
  // Leaves "middle" at 300 and "long" at 500, then shows "short", which lies between them.
  await tap('middle')
  scroll.jumpInner(300)
  await tap('short')
  await tap('long')
  scroll.jumpInner(500)
  await tap('short')
  const seen = (name: string) => page.getByText(`${name} list`).element().getBoundingClientRect()
  await finger.down(200, 400)
  await finger.move(180, 400)
  await finger.move(80, 400)
  await expect.poll(() => seen('middle')).toMatchObject({ top: barHeight - 300 })
  expect(seen('middle').left).toBeCloseTo(seen('short').right)
  // The same finger turns round and passes its starting point at 200, so the neighbour on the
  // other side has to take over.
  await finger.move(330, 400)
  await expect.poll(() => seen('long')).toMatchObject({ top: barHeight - 500 })
  await finger.up()
  await expect.poll(offsets).toEqual([headerHeight, 500])
  await expect.element(page.getByText('short list')).not.toBeVisible()
  await drag([300, 400], [50, 400])
  await expect.element(page.getByText('long list')).not.toBeVisible()
  await drag([50, 400], [300, 400])
  await expect.poll(offsets).toEqual([headerHeight, 500])
})

test('keeps its place, and jumps, while it is out of sight', async () => {
  scroll.jumpInner(500)
  const nextFrame = () => new Promise((resolve) => requestAnimationFrame(resolve))
  // Resize observers run after the animation callbacks of a frame, so only the second callback is
  // sure to come after them.
  const frames = async () => {
    await nextFrame()
    await nextFrame()
  }
  frame.hidden = true
  await frames()
  frame.hidden = false
  await frames()
  expect(scroll.element?.scrollTop).toBe(headerHeight + 500)
  // In the first case the observer sees the page hidden. In the second it is hidden and shown
  // within one frame, so its size never seems to change, and the deferred jump depends on `jump`
  // observing the element anew.
  for (const [offset, whileHidden] of [
    [700, frames],
    [900, () => {}],
  ] as const) {
    frame.hidden = true
    await whileHidden()
    scroll.jumpInner(offset)
    frame.hidden = false
    await expect.poll(offsets).toEqual([headerHeight, offset])
  }
})

test('stays at its top while it is locked', async () => {
  scroll.jumpInner(500)
  show(true)
  expect(offsets()).toEqual([0, 0])
  await drag([200, 500], [200, 100])
  expect(scroll.element?.scrollTop).toBe(0)
})

test.each([
  { what: 'to the next', tab: 'long', by: -250, shown: 'short' },
  { what: 'not far enough', tab: 'long', by: -60, shown: 'long' },
  { what: 'back', tab: 'middle', by: 250, shown: 'short' },
  { what: 'past the end', tab: 'middle', by: -250, shown: 'middle' },
  { what: 'interrupted by the phone', tab: 'long', by: -250, end: finger.cancel, shown: 'long' },
])('a swipe changes the tab: $what', async ({ tab, by, end, shown }) => {
  await tap(tab)
  // Centred on 200: a `by` of -250 goes from 325 to 75, and a finger that moves left asks for the
  // next tab.
  await drag([200 - by / 2, 400], [200 + by / 2, 400], end)
  // A tab that was never made has no element; `query` then gives null, and the name is filtered
  // out.
  const isSeen = (name: string) => page.getByText(`${name} list`).query()?.checkVisibility()
  await expect.poll(() => names.filter(isSeen)).toEqual([shown])
  expect(scroll.headerOffset).toBe(0)
})

test('a floating bar goes with the page, comes back with it, and is there in every tab', async () => {
  flushSync(() => root.render(<Mine barFloats />))
  const scrollTo = async (offset: number) => {
    // `scrollTop` is set past `jumpInner`, so the offsets change only with the scroll event, hence
    // the poll.
    if (scroll.element) scroll.element.scrollTop = offset
    await expect.poll(() => scroll.offset()).toBe(offset)
  }
  const barTop = () => {
    const { top } = page.getByRole('button', { name: 'long' }).element().getBoundingClientRect()
    return Math.round(top)
  }
  await scrollTo(headerHeight)
  // The rows build on each other. From 173 to 1000 the bar moves up with the page to -827. Going
  // back 10 brings it in from its hidden place, to -30; 5 forwards make -35, and 35 back make 0,
  // where it stays. Forwards again it leaves with the page, to -15 and then -100.
  const hidden = -barHeight
  for (const [offset, top] of [
    [1000, -1000 + headerHeight],
    [990, hidden + 10],
    [995, hidden + 5],
    [960, 0],
    [900, 0],
    [915, -15],
    [1000, -100],
  ] as const) {
    await scrollTo(offset)
    expect(barTop()).toBe(top)
  }
  await scrollTo(990)
  await tap('middle')
  await expect.element(page.getByText('middle list')).toBeVisible()
  expect(barTop()).toBe(0)
})
