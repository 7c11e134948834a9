import { afterAll, beforeAll, expect, test } from 'vitest'
import { deskSize, phoneSize, type RunningSystem, startSystem } from './system.ts'

let system: RunningSystem

beforeAll(async () => {
  system = await startSystem()
})
afterAll(() => system.stop())

const tabs = ['首页', '灵感', '创作', '数据', '我的']

test('the five tabs fill a real phone, and stand in a frame on a desk', async () => {
  const phone = await system.openApp(phoneSize)
  const buttons = phone.getByRole('navigation').getByRole('button')
  await expect.poll(() => buttons.allInnerTexts()).toEqual(tabs)
  expect(await phone.locator('#screen').boundingBox()).toEqual({ x: 0, y: 0, ...phoneSize })

  const desk = await system.openApp(deskSize)
  for (const tab of tabs) {
    await desk.getByRole('button', { name: tab }).click()
    await desk.getByRole('heading', { name: tab }).waitFor()
  }
  expect((await desk.locator('#screen').boundingBox())?.width).toBeLessThanOrEqual(430)
})

test('the control strip works the phone', async () => {
  const page = await system.openApp(deskSize)
  const strip = page.getByRole('region', { name: '手机控制' })
  const network = strip.getByRole('switch', { name: '网络' })

  await strip.getByRole('button', { name: '退到后台' }).click()
  await page.getByText('应用在后台').waitFor()
  await strip.getByRole('button', { name: '回到前台' }).click()
  await page.getByText('应用在后台').waitFor({ state: 'detached' })

  await network.click()
  await expect.poll(() => network.getAttribute('aria-checked')).toBe('false')
  await page.reload()
  await expect.poll(() => network.getAttribute('aria-checked')).toBe('false')
  await network.click()
  await expect.poll(() => network.getAttribute('aria-checked')).toBe('true')

  await strip.getByRole('button', { name: '返回' }).click()
  await page.getByRole('button', { name: '重新打开' }).click()
  await page.getByRole('navigation').waitFor()
})
