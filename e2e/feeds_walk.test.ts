/*
 * Checks how feeds behave as the user moves around: filters and search, the scroll position after
 * a film or another tab, and sideways swipes that must not count as going back. The tests share
 * one running system, and each opens its own page. The notice is agreed to once before them all,
 * so the tests start directly at the tabs.
 */
import type { Page } from 'playwright'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { phoneSize, type RunningSystem, startSystem } from './system.ts'

let system: RunningSystem
beforeAll(async () => {
  system = await startSystem()
  const page = await system.openApp(phoneSize)
  await page.getByRole('button', { name: '同意', exact: true }).click()
  // The tabs show that the agreement has taken effect; only then may the page be closed.
  await page.getByRole('navigation').waitFor()
  await page.close()
})
afterAll(() => system.stop())

test('from a section of the home tab to a filtered feed, and to what a search finds', async () => {
  const page = await system.openApp(phoneSize)
  const section = page.locator('section').filter({ hasText: '优质广告' })
  await section.getByRole('button', { name: '更多', exact: true }).click()

  const cards = page.locator('figure:visible')
  await cards.first().waitFor()
  // Kept to tell the filtered feed from this one.
  const before = await cards.first().getAttribute('aria-label')
  // The back key closes the panel first.
  await page.getByRole('button', { name: '投放行业' }).click()
  const finance = page.getByRole('button', { name: '金融', exact: true })
  await finance.waitFor()
  await page.goBack()
  // The panel is gone but the feed is still there, as the next step needs its filter button.
  await finance.waitFor({ state: 'detached' })
  await page.getByRole('button', { name: '投放行业' }).click()
  await finance.click()
  await page.getByRole('button', { name: '银行', exact: true }).click()
  await page.getByRole('button', { name: '银行', exact: true }).waitFor()
  // The old cards may stand until the reply arrives, hence a poll and not a single look.
  await expect.poll(() => cards.first().getAttribute('aria-label')).not.toBe(before)

  await page.getByRole('button', { name: '搜索' }).click()
  const field = page.getByPlaceholder('搜索广告创意')
  // Blanks alone count as no input and bring up the request to enter something.
  await field.fill('  ')
  await page.getByText('搜索', { exact: true }).click()
  await page.getByText('请输入内容').waitFor()
  await field.fill('手机')
  await page.getByText('搜索', { exact: true }).click()
  await cards.first().waitFor()
  // Its own filters know nothing of those of the inspiration tab.
  await page.getByRole('button', { name: '投放行业' }).waitFor()
  await page.getByRole('button', { name: '清除' }).last().click()
  await expect.poll(() => field.inputValue()).toBe('')
  // With the field empty, the earlier search is offered as a button.
  await page.getByRole('button', { name: '手机', exact: true }).first().click()
  // The results of the first search may still be leaving.
  await page.getByRole('button', { name: '取消' }).last().click()
  // Back at the first feed, whose filter must have outlived the search.
  await page.getByRole('button', { name: '银行', exact: true }).waitFor()
})

test('a feed keeps its place while a video or another tab is looked at', async () => {
  const page = await system.openApp(phoneSize)
  const showTab = (name: string) => page.getByRole('navigation').getByText(name).click()
  await showTab('灵感')
  const card = page.getByRole('figure', { name: '只有百分之三的人能过第12关' })
  await page.locator('figure:visible').first().waitFor()
  // The wheel acts on what lies under the pointer, so the pointer has to be over the feed first.
  await page.mouse.move(200, 500)
  await expect
    .poll(async () => {
      // Each try scrolls 300 pixels further, until the card is among those rendered. Being visible
      // does not mean being within the window, so the card is scrolled into view afterwards.
      await page.mouse.wheel(0, 300)
      return card.isVisible()
    })
    .toBe(true)
  // Measured from the top of the window, so an equal value means an equal scroll position. While
  // the card is not rendered this is undefined, and the poll goes on.
  const place = async () => (await card.boundingBox())?.y
  await card.scrollIntoViewIfNeeded()
  const before = await place()

  await card.click()
  // The player has a back button on each film; the second one belongs to the film in view. A click
  // would scroll first, which can lead to another film while the page is still moving.
  await page.getByRole('button', { name: '返回' }).nth(1).dispatchEvent('click')
  await expect.poll(place).toBe(before)
  await showTab('创作')
  await page.getByText('人使用过').first().waitFor()
  await showTab('灵感')
  await expect.poll(place).toBe(before)
})

test('a finger that moves right is not taken for "back"', async () => {
  // Another page comes first, which gives the browser's history an entry to go back to. Without it
  // a wrong step back could go unnoticed.
  const page = await system.openPage(system.serverUrl, phoneSize)
  await page.goto(system.url)
  const ads = page.locator('section').filter({ hasText: '优质广告' })
  await ads.scrollIntoViewIfNeeded()
  const { y = 0, height = 0 } = (await ads.boundingBox()) ?? {}
  // Swipes over the row itself, at half its height. Had one of them led back, the press on an ad
  // below would find no row.
  await swipeRight(page, y + height / 2)
  await swipeRight(page, y + height / 2)

  // The first one leads to all ads.
  await ads.getByRole('button').nth(1).click()
  const back = page.getByRole('button', { name: '返回' }).first()
  await back.waitFor()
  await swipeRight(page, 400)
  // The button can be pressed only if the swipe has not already left this page.
  await back.click()
  await ads.waitFor()
})

async function swipeRight(page: Page, y: number): Promise<void> {
  // Playwright's own touchscreen can only tap, so the moves are sent through the DevTools
  // protocol, which ties this to Chromium.
  const hand = await page.context().newCDPSession(page)
  // Without any x the list of points is empty, as the protocol requires for touchEnd.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...xs: number[]) =>
    hand.send('Input.dispatchTouchEvent', { type, touchPoints: xs.map((x) => ({ x, y })) })
  await touch('touchStart', 100)
  // Goes from 110 to 380 in 19 moves, with about a frame's time between them, like a real finger
  // and not a jump.
  for (let x = 110; x <= 380; x += 15) {
    await touch('touchMove', x)
    await page.waitForTimeout(16)
  }
  await touch('touchEnd')
  // The browser goes back a moment later.
  await page.waitForTimeout(500)
}
