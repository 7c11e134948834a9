/*
 * Drives the tabs in a real browser by finger, mouse, keyboard and the controller, and compares
 * where the mark and the pages stand on the screen. A fresh navigator shows the tabs as its page,
 * so that another page can cover them. The callbacks all append to one list, each entry starting
 * with its kind, which lets the tests check the order between callbacks as well as their
 * arguments. A profiler counts renders, and positions are mostly polled because scrolling takes
 * time.
 */
import { Profiler } from 'react'
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { PMTabBarController } from '#app/components/standard/standard_tabbar_widget.tsx'
import { loggerRouteObserver } from '#app/logger/logger_route_observer.ts'
import { Navigator } from '#toolkit/navigator/navigator.ts'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { Notifier } from '#toolkit/notifier.ts'
import { finger } from '#toolkit/testing/hand.ts'
import { unawaited } from '#toolkit/unawaited.ts'

const titles = ['广告', '案例', '课程', '热门']
let navigator: Navigator
let root: ReturnType<typeof createRoot>
let told: unknown[][]
let controller: Notifier<number>
let renders: number

beforeEach(() => {
  told = []
  renders = 0
  controller = new Notifier(0)
  const frame = document.body.appendChild(document.createElement('div'))
  frame.style.cssText = 'position: fixed; inset: 0'
  root = createRoot(frame)
  navigator = new Navigator([loggerRouteObserver])
  // The navigator's view has to be mounted before the first page is pushed.
  flushSync(() => root.render(<NavigatorView navigator={navigator} />))
  open(
    <Profiler id="tabs" onRender={() => renders++}>
      <PMTabBarController
        tabTitleList={titles}
        pageList={titles.map((title) => <p key={title}>{`${title}内容`}</p>)}
        colorStyle="White"
        showBottomLine
        tabController={controller}
        tabClickCallBack={(...change) => told.push(['tap', ...change])}
        callBack={(...change) => told.push(['change', ...change])}
        pageLogCallBack={(...show) => told.push(['show', ...show])}
      />
    </Profiler>,
  )
})
afterEach(() => root.unmount())

function open(view: React.ReactNode) {
  const settings = { name: 'page', view, transition: 'none' } as const
  flushSync(() => unawaited(navigator.push(settings), 'a page'))
}

const middleOf = (element: Element | null | undefined) => {
  const { left = 0, width = 0 } = element?.getBoundingClientRect() ?? {}
  return left + width / 2
}
/**
 * The mark is the last child of the tab list, after the tabs themselves.
 */
const markAt = () => middleOf(page.getByRole('tablist').element().lastElementChild)
const tabAt = (tab: number) => middleOf(page.getByRole('tab').nth(tab).element())
/**
 * Gives undefined for a page that has not been rendered yet, and otherwise its left edge, which is
 * 0 for the page in view.
 */
const contentAt = (title: string) =>
  page.getByText(`${title}内容`).query()?.getBoundingClientRect().left

test('a bar appears with its mark in place', () => {
  expect(markAt()).toBeCloseTo(tabAt(0), 0)
})

test('the mark follows a swipe, and nothing renders on the way', async () => {
  // The report of the first show comes on its own time. Waiting for it here lets the later checks
  // skip exactly one entry.
  await expect.poll(() => told).toEqual([['show', 0, false]])
  await finger.down(300, 400)
  for (let x = 290; x >= 200; x -= 10) await finger.move(x, 400)
  // The second page is rendered once it begins to show, which costs a render. Counting starts only
  // after that.
  await expect.poll(() => contentAt('案例')).toBeLessThan(350)
  const before = renders
  for (let x = 190; x >= 60; x -= 10) {
    await finger.move(x, 400)
    // The first page's left edge runs from 0 to -390 during the swipe, so -195 gives 0.5, and the
    // mark should be halfway between the two tabs. The precision of -1 allows nearly 5 pixels of
    // difference.
    const shift = (contentAt('广告') ?? 0) / -390
    expect(markAt()).toBeCloseTo(tabAt(0) + shift * (tabAt(1) - tabAt(0)), -1)
  }
  expect(renders).toBe(before)
  // Until the pager arrives at a page the controller keeps its value, so no callback has run since
  // the first show.
  expect(told).toHaveLength(1)
  await finger.up()
  await expect
    .poll(() => told.slice(1))
    .toEqual([
      ['change', false, 1],
      ['show', 1, false],
    ])
  // A busy browser may stop a pixel beside the place at which it should.
  await expect.poll(() => contentAt('案例')).toBeCloseTo(0, -1)
  await expect.poll(markAt).toBeCloseTo(tabAt(1), -1)
})

test('a tap shows a page without rendering those between', async () => {
  await page.getByRole('tab').nth(3).click()
  // The tap is told first, then the beginning of the change. Setting the controller then runs its
  // listener, which tells the end of the change and the show.
  expect(told.slice(1)).toEqual([
    ['tap', 3],
    ['change', true, 3],
    ['change', false, 3],
    ['show', 3, false],
  ])
  await expect.poll(() => contentAt('热门')).toBe(0)
  await expect.poll(markAt).toBeCloseTo(tabAt(3), 0)
  // The pager jumps from 0 to 3, so page 1 never joins the rendered ones and its text is not in
  // the document.
  expect(contentAt('案例')).toBeUndefined()

  await userEvent.keyboard('{ArrowLeft}')
  await expect.poll(() => contentAt('课程')).toBe(0)
  expect(document.activeElement?.textContent).toBe('课程')
})

test('a page that was covered shows its tab again, or the one that was set meanwhile', async () => {
  controller.value = 1
  await expect.poll(() => contentAt('案例')).toBe(0)
  open(<p>covers it</p>)
  await expect.poll(() => page.getByRole('tablist').query()).toBeNull()
  navigator.pop()
  // The true marks a repeated show. It comes from the page observer, as a change of tab reports
  // false.
  await expect.poll(() => told.at(-1)).toEqual(['show', 1, true])
  await expect.poll(() => contentAt('案例')).toBe(0)

  open(<p>covers it</p>)
  await expect.poll(() => page.getByRole('tablist').query()).toBeNull()
  // Set while the pager is covered, so the scroll position has to be brought in line with the
  // controller when the page returns.
  controller.value = 2
  navigator.pop()
  await expect.poll(() => contentAt('课程')).toBe(0)
  await expect.poll(markAt).toBeCloseTo(tabAt(2), 0)
  // Scrolling writes to the controller too, so a pager returning at a wrong place could have
  // overwritten the 2.
  expect(controller.value).toBe(2)
})
