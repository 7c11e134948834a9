import { afterAll, beforeAll, expect, test } from 'vitest'
import { phoneSize, type RunningSystem, startSystem } from './system.ts'

let system: RunningSystem
beforeAll(async () => {
  system = await startSystem()
})
afterAll(() => system.stop())

test('from a section of the home tab to a filtered feed, and to what a search finds', async () => {
  const page = await system.openApp(phoneSize)
  await page.getByRole('button', { name: '同意', exact: true }).click()
  const section = page.locator('section').filter({ hasText: '优质广告' })
  await section.getByRole('button', { name: '更多', exact: true }).click()

  const cards = page.locator('figure:visible')
  await cards.first().waitFor()
  const before = await cards.first().getAttribute('aria-label')
  await page.getByRole('button', { name: '投放行业' }).click()
  await page.getByRole('button', { name: '金融', exact: true }).click()
  await page.getByRole('button', { name: '银行', exact: true }).click()
  await page.getByRole('button', { name: '银行', exact: true }).waitFor()
  await expect.poll(() => cards.first().getAttribute('aria-label')).not.toBe(before)

  await page.getByRole('button', { name: '搜索' }).click()
  const field = page.getByPlaceholder('搜索广告创意')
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
