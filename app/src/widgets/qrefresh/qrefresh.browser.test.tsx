/*
 * Drives a list with its pull header and footer by finger, mouse, wheel and keyboard, and checks
 * where its card comes to rest and which requests are made. `show` renders the list in a scroller
 * 600 pixels high, `drag` pulls it, and `names` reads the requests that `work` has recorded. A
 * request stays open until the test calls its `end`, so the states during and after loading can be
 * checked separately. `root` and `works` start afresh for each test, while `area` belongs to the
 * list rendered last.
 */
import type { ReactNode } from 'react'
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { QClassicalFooter } from '#app/widgets/qrefresh/qrefresh_footer.tsx'
import { QClassicalHeader } from '#app/widgets/qrefresh/qrefresh_header.tsx'
import type { RefreshArea } from '#app/widgets/qrefresh/refresh_area.ts'
import { useRefresh } from '#app/widgets/qrefresh/use_refresh.ts'
import { PageScroll, PageScroller } from '#toolkit/page_scroller.tsx'
import { finger, mouse } from '#toolkit/testing/hand.ts'

let root: ReturnType<typeof createRoot>
let area: RefreshArea
/**
 * Counts the renders of `List`. It is not reset between tests, so compare it with an earlier
 * value.
 */
let renders = 0
/** The requests to refresh or load more; each lasts until the test ends it. */
let works: { name: string; end: () => void }[]
const names = () => works.map(({ name }) => name)

beforeEach(() => {
  window.top?.document.documentElement.style.setProperty('overscroll-behavior', 'none')
  document.body.style.margin = '0'
  const frame = document.body.appendChild(document.createElement('div'))
  frame.style.height = '600px'
  root = createRoot(frame)
  works = []
})
afterEach(() => {
  root.unmount()
  document.body.replaceChildren()
})

const work = (name: string) => () =>
  new Promise<void>((end) => {
    works.push({ name, end })
  })

interface ListProps {
  name?: string
  length?: number
  noMore?: boolean
  infinite?: boolean
  direction?: 'x' | 'y'
  onTap?: () => void
}

function List(props: ListProps) {
  const { name = '', length = 1500, noMore = false, infinite = false, direction = 'y' } = props
  const list = useRefresh(direction)
  area = list
  renders++
  const size = direction === 'y' ? { height: length } : { width: length, height: 200, flex: 'none' }
  return (
    <div
      ref={list.attach}
      data-testid="list"
      style={direction === 'x' ? { display: 'flex', width: 'max-content' } : {}}
    >
      {direction === 'y' && <QClassicalHeader area={list} onRefresh={work(`${name}refresh`)} />}
      <button
        type="button"
        style={{ display: 'block', width: '100%', ...size }}
        onClick={props.onTap}
      >
        {name}list
      </button>
      <QClassicalFooter
        area={list}
        onLoad={work(`${name}load`)}
        noMore={noMore}
        enableInfiniteLoad={infinite}
      />
    </div>
  )
}

const scroller = () => document.getElementById('scroller') as HTMLElement
const show = (list: ReactNode) =>
  flushSync(() =>
    root.render(
      <div id="scroller" style={{ height: '100%', overflow: 'auto' }}>
        {list}
      </div>,
    ),
  )

const hands = { finger, mouse }

/**
 * Moves in ten equal steps and returns the release uncalled, so that the list can be measured
 * while it is still held.
 */
async function drag(hand: keyof typeof hands, from: [number, number], way: [number, number]) {
  await hands[hand].down(...from)
  for (let step = 1; step <= 10; step++) {
    await hands[hand].move(from[0] + (way[0] * step) / 10, from[1] + (way[1] * step) / 10)
  }
  return () => hands[hand].up()
}

/**
 * The card's position in the viewport: above 0 when the header pushes it down, negative when it is
 * scrolled. An open header and a scroll of 500 give 60 - 500 = -440.
 */
const cardTop = () =>
  page.getByRole('button', { name: 'list' }).element().getBoundingClientRect().top
const restsAt = (top: number) => expect.poll(cardTop).toBeCloseTo(top, 0)
/** Waits in real time, also while a test uses fake timers. */
const { setTimeout: realTimeout } = window
const pause = (time: number) => new Promise((resolve) => realTimeout(resolve, time))

test.each(['finger', 'mouse'] as const)('pulled down by %s far enough, refreshes', async (hand) => {
  const onTap = vi.fn()
  show(<List onTap={onTap} />)
  const before = renders
  const letGo = await drag(hand, [200, 200], [0, 80])
  expect(cardTop()).toBeGreaterThan(20)
  await letGo()
  await restsAt(0)
  // A pull of 80 pixels is too short: the list goes back and asks for nothing. One of 200 is
  // enough, but its request waits for the release.
  expect(works).toEqual([])

  const letGoFar = await drag(hand, [200, 200], [0, 200])
  expect(cardTop()).toBeGreaterThan(60)
  expect(works).toEqual([])
  await letGoFar()
  await restsAt(60)
  await expect.poll(names).toEqual(['refresh'])
  expect(renders).toBe(before)
  expect(onTap).not.toHaveBeenCalled()
})

// Both offsets lie 4 pixels from an end: the card's 1500 and the footer's 40, less the 600 of the
// scroller, leave 940 to scroll. The finger first scrolls those 4 pixels and pulls with the rest
// of its way.
test.each([
  { side: 'start', offset: 4, way: 300, name: 'refresh' },
  { side: 'end', offset: 936, way: -300, name: 'load' },
])('a finger that scrolls into the $side goes on to pull there', async ({ offset, way, name }) => {
  show(<List />)
  scroller().scrollTop = offset
  const letGo = await drag('finger', [200, 300], [0, way])
  // Adding the offset leaves only the distance pulled past the end, and the sign makes it positive
  // in both directions.
  expect(Math.sign(way) * (cardTop() + offset)).toBeGreaterThan(60)
  await letGo()
  await expect.poll(names).toEqual([name])
  // A pull that begins during a scroll may hide the overflow; the inline value from `show` has to
  // come back.
  expect(scroller().style.overflow).toBe('auto')
})

test('a refresh by the page is shown until a second after the last one has ended', async () => {
  show(<List />)
  scroller().scrollTop = 700
  area.pull('start')
  area.pull('start')
  // The call also brings the user back from 700 to the start, where the open header takes 60
  // pixels.
  await restsAt(60)
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  works[0]?.end()
  // Only the first request has ended. The second still runs, so even 1300 ms must not close the
  // header.
  await vi.advanceTimersByTimeAsync(1300)
  await pause(250)
  expect(cardTop()).toBe(60)
  works[1]?.end()
  await vi.advanceTimersByTimeAsync(990)
  await pause(250)
  expect(cardTop()).toBe(60)
  // With the 990 ms before, this completes the second after the last request.
  await vi.advanceTimersByTimeAsync(10)
  vi.useRealTimers()
  await restsAt(0)
})

test('closing the header moves nothing for a user who has scrolled on', async () => {
  show(<List />)
  area.pull('start')
  await restsAt(60)
  scroller().scrollTop = 500
  works[0]?.end()
  // The 60 pixels of the closed header are taken off the scroll position, 500 - 60 = 440, so the
  // card stays at -440.
  await expect.poll(() => scroller().scrollTop).toBe(440)
  expect(cardTop()).toBe(-440)
})

test('a covered list closes its header later, without losing its place', async () => {
  show(<List />)
  area.pull('start')
  await restsAt(60)
  scroller().scrollTop = 500
  document.body.hidden = true
  works[0]?.end()
  // Outlasts the second for which the header stays open, so that its closing falls due while the
  // body is hidden.
  await pause(1400)
  document.body.hidden = false
  await expect.poll(() => scroller().scrollTop).toBe(440)
  expect(cardTop()).toBe(-440)
})

const toEnd = async () => {
  scroller().scrollTop = 1e6
  await pause(200)
}

test.each([
  ['a pull by finger', async () => (await drag('finger', [200, 500], [0, -150]))()],
  ['a pull by mouse', async () => (await drag('mouse', [200, 500], [0, -150]))()],
  ['a further step of the wheel', () => userEvent.wheel(scroller(), { delta: { y: 100 } })],
  ['the keyboard', () => userEvent.keyboard('{Tab}{Tab}{Enter}')],
])('%s loads more at the end', async (_, act) => {
  show(<List />)
  await userEvent.wheel(scroller(), { delta: { y: 2000 } })
  // The arrow below the list shows that there is more.
  await restsAt(-940)
  // Separates the next step of the wheel from the one that reached the end, which must not load by
  // itself.
  await pause(200)
  expect(works).toEqual([])
  await act()
  await restsAt(-940)
  await expect.poll(names).toEqual(['load'])
})

test('a complete list says so and loads nothing', async () => {
  show(<List noMore />)
  await toEnd()
  await expect.element(page.getByText('没有更多了哦～')).toBeVisible()
  await (await drag('finger', [200, 500], [0, -150]))()
  await userEvent.wheel(scroller(), { delta: { y: 100 } })
  await pause(200)
  expect(works).toEqual([])
})

test('loads by itself near the end; after an empty reply it waits for a scroll', async () => {
  show(<List infinite />)
  expect(works).toEqual([])
  await toEnd()
  await expect.poll(names).toEqual(['load'])
  works[0]?.end()
  // Once closed, the footer of an infinite list takes no room: 600 - 1500 = -900. Resting near the
  // end does not ask again.
  await restsAt(-900)
  expect(names()).toEqual(['load'])
  scroller().scrollTop -= 10
  await expect.poll(names).toEqual(['load', 'load'])

  // When a page is too short to scroll, the next one loads at once.
  show(<List infinite length={1550} />)
  // The card has grown by only 50 pixels, so the end is still near when the second request is
  // done.
  works[1]?.end()
  await expect.poll(names).toEqual(['load', 'load', 'load'])
})

test('a finger that goes sideways, or scrolls, pulls nothing', async () => {
  show(<List />)
  const letGo = await drag('finger', [100, 200], [200, 120])
  expect(cardTop()).toBe(0)
  await letGo()
  // Down and, without letting go, up again.
  await finger.down(200, 200)
  for (const y of [220, 260, 240, 200, 180, 140, 100, 60, 20]) await finger.move(200, y)
  await finger.up()
  expect(scroller().scrollTop).toBeGreaterThan(50)
  expect(works).toEqual([])
})

test('of several lists in one scroller the one that is shown loads', async () => {
  const scroll = new PageScroll()
  const showTab = (tab: number) =>
    flushSync(() =>
      root.render(
        <PageScroller scroll={scroll} header={<p>header</p>} bar={<p>bar</p>} tab={tab}>
          <List name="one " />
          <List name="other " />
        </PageScroller>,
      ),
    )
  showTab(0)
  showTab(1)
  scroll.jumpInner(100_000)
  // Leaves 4 pixels to scroll, so that the pull begins during a scroll and is held by hiding the
  // overflow.
  if (scroll.element) scroll.element.scrollTop -= 4
  const letGo = await drag('finger', [200, 500], [0, -200])
  expect(scroll.element?.style.overflow).toBe('hidden')
  await letGo()
  expect(scroll.element?.style.overflow).toBe('')
  await expect.poll(names).toEqual(['other load'])
})

test('a strip is pulled sideways', async () => {
  show(<List direction="x" length={700} />)
  scroller().scrollLeft = 1e6
  await (await drag('finger', [300, 100], [-150, 0]))()
  await expect.poll(names).toEqual(['load'])
  // The strip's 700 and the footer's 40, less the width of the viewport, give the farthest scroll
  // position, so the footer is in full view while its request runs.
  await expect.poll(() => scroller().scrollLeft).toBe(700 + 40 - window.innerWidth)
})
