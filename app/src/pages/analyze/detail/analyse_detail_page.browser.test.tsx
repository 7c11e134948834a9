/*
 * Shows the page of an ad in a real browser, because the link between tabs and scrolling depends
 * on the layout. `show` mounts the page in a frame of fixed size with replies that it makes up,
 * and hands back the scrolling element. The offsets in the tests hold only for that frame and the
 * present heights of the header and the cards.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import AnalyseDetailPage from '#app/pages/analyze/detail/analyse_detail_page.tsx'
import { replyOf } from '#app/service/network/testing/reply.ts'
import { HttpManager } from '#packages/plumo_network/index.ts'
import { Navigator } from '#toolkit/navigator/navigator.ts'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

/** The height of the header above the tabs, which scrolls away first. */
const headerHeight = 88

/** Shows an ad for which only the header has data. The cards have the same height as with data. */
async function show(): Promise<HTMLElement> {
  vi.spyOn(HttpManager.instance, 'request').mockImplementation(async ({ path }) =>
    replyOf(path.endsWith('/info') ? { result: 1, data: { photoId: 12 } } : null),
  )
  const navigator = new Navigator()
  const frame = document.body.appendChild(document.createElement('div'))
  frame.style.cssText = 'position: fixed; inset: 0 auto auto 0; width: 390px; height: 844px'
  const root = createRoot(frame)
  // The navigator's view must be on the screen before a page is pushed, hence the two separate
  // flushes.
  flushSync(() => root.render(<NavigatorView navigator={navigator} />))
  const view = <AnalyseDetailPage photoId={12n} accountName="星河互娱" />
  flushSync(() => unawaited(navigator.push({ name: 'page', view }), 'opening a page'))
  onTestFinished(() => {
    root.unmount()
    frame.remove()
    vi.restoreAllMocks()
  })
  // The name appears only after the ad has loaded, and the scroller is looked up after that.
  await expect.element(page.getByText('星河互娱')).toBeVisible()
  return frame.querySelector('[class*="scroller"]') as HTMLElement
}

const tab = (name: string) => page.getByRole('tab', { name })
const marked = () => page.getByRole('tab', { selected: true }).element().textContent
const jumpTime = () => new Promise((resolve) => setTimeout(resolve, 250))

test('the selected tab follows the scrolling of the page', async () => {
  const scroller = await show()
  const sections = []
  // Pairs on both sides of each border, counted from where the header has scrolled away: 97 is
  // still the overview, 98 the effect. The final 0 checks the way back.
  for (const offset of [97, 98, 378, 379, 856, 857, 0]) {
    scroller.scrollTop = headerHeight + offset
    // The browser reports the scrolling in the next frame; the second leaves time for the tabs to
    // be redrawn.
    await new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve)))
    sections.push(marked())
  }
  const [overview, effect, behaviour, uses] = ['数据概览', '效果数据', '行为数据', '资产利用率']
  expect(sections).toEqual([overview, effect, effect, behaviour, behaviour, uses, overview])
})

test('a tap on a tab scrolls to its section, and scrolling back selects another tab', async () => {
  const scroller = await show()
  await tab('资产利用率').click()
  await jumpTime()
  expect(marked()).toBe('资产利用率')
  const card = page.getByRole('region', { name: '资产利用率' }).element()
  // The frame is 844 pixels high, so the last card is visible down to its end.
  expect(card.getBoundingClientRect().bottom).toBeLessThan(844)

  await tab('效果数据').click()
  const topOf = (element: Element) => element.getBoundingClientRect().top
  const effect = page.getByRole('region', { name: '效果数据' }).element()
  const tabs = page.getByRole('tablist').element()
  // The card stops 12 pixels below the tabs, give or take less than half a pixel.
  expect(topOf(effect) - tabs.getBoundingClientRect().bottom).toBeCloseTo(12, 0)
  await jumpTime()
  scroller.scrollTop = 0
  await expect.poll(marked).toBe('数据概览')
})
