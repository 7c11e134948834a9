import { afterAll, beforeAll, expect, test } from 'vitest'
import { phoneSize, type RunningSystem, startSystem } from './system.ts'

let system: RunningSystem
beforeAll(async () => {
  system = await startSystem()
  const page = await system.openApp(phoneSize)
  await page.getByRole('button', { name: '同意', exact: true }).click()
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
  const before = await cards.first().getAttribute('aria-label')
  // The back key closes the panel first.
  await page.getByRole('button', { name: '投放行业' }).click()
  const finance = page.getByRole('button', { name: '金融', exact: true })
  await finance.waitFor()
  await page.goBack()
  await finance.waitFor({ state: 'detached' })
  await page.getByRole('button', { name: '投放行业' }).click()
  await finance.click()
  await page.getByRole('button', { name: '银行', exact: true }).click()
  await page.getByRole('button', { name: '银行', exact: true }).waitFor()
  await expect.poll(() => cards.first().getAttribute('aria-label')).not.toBe(before)

  await page.getByRole('button', { name: '搜索' }).click()
  const field = page.getByPlaceholder('搜索广告创意')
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
  await page.getByRole('button', { name: '手机', exact: true }).first().click()
  await page.getByRole('button', { name: '取消' }).click()
  await page.getByRole('button', { name: '银行', exact: true }).waitFor()
})

test('a feed keeps its place while a video or another tab is looked at', async () => {
  const page = await system.openApp(phoneSize)
  const showTab = (name: string) => page.getByRole('navigation').getByText(name).click()
  await showTab('灵感')
  const card = page.getByRole('figure', { name: '只有百分之三的人能过第12关' })
  await page.locator('figure:visible').first().waitFor()
  await page.mouse.move(200, 500)
  await expect
    .poll(async () => {
      await page.mouse.wheel(0, 300)
      return card.isVisible()
    })
    .toBe(true)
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
