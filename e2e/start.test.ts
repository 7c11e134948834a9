/*
 * Checks the start of the system and the frame around the app: the notice, the tabs, the control
 * strip and the lock on the data folder. The tests share one running system, and each opens pages
 * of its own in it. The last test starts a second process beside it.
 */
import { writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import type { Page } from 'playwright'
import { afterAll, beforeAll, expect, test } from 'vitest'
import {
  deskSize,
  phoneSize,
  type RunningSystem,
  settingsWithFreePorts,
  startProcess,
  startSystem,
} from './system.ts'

let system: RunningSystem

beforeAll(async () => {
  system = await startSystem()
})
afterAll(() => system.stop())

const tabs = ['首页', '灵感', '创作', '数据', '我的']
const tabButtons = (page: Page) => page.getByRole('navigation').getByRole('button')

test('who agrees to the notice finds the five tabs, also on a phone with damaged settings', async () => {
  // JSON that breaks off inside an array. It is written before the page opens, so the app meets it
  // while starting.
  await writeFile(join(system.dataFolder, 'preferences.json'), '{"q_s_h": [')
  const phone = await system.openApp(phoneSize)
  await phone.getByRole('button', { name: '同意', exact: true }).click()
  await expect.poll(() => tabButtons(phone).allInnerTexts()).toEqual(tabs)
  // The screen must fill the window from its corner: x 0, y 0, 390 by 844.
  expect(await phone.locator('#screen').boundingBox()).toEqual({ x: 0, y: 0, ...phoneSize })

  const desk = await system.openApp(deskSize)
  for (const tab of tabs) {
    await tabButtons(desk).filter({ hasText: tab }).click()
    // The analysis is for users who are logged in.
    if (tab === '数据') await desk.locator('#app').getByRole('button', { name: '返回' }).click()
    await desk.locator('nav [aria-current]', { hasText: tab }).waitFor()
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
  // The switch must still be off after the page is loaded anew, and the tabs must appear without a
  // network.
  await page.reload()
  await expect.poll(() => network.getAttribute('aria-checked')).toBe('false')
  await expect.poll(() => tabButtons(page).allInnerTexts()).toEqual(tabs)
  await network.click()
  await expect.poll(() => network.getAttribute('aria-checked')).toBe('true')

  const back = strip.getByRole('button', { name: '返回' })
  await back.click()
  await page.getByText('再次点击退出应用').waitFor()
  // A press that comes too late is a first one again.
  const reopen = page.getByRole('button', { name: '重新打开' })
  // A click fulfils with undefined, which is not true, so the poll presses again after 500 ms
  // until the button for reopening is visible. `force` skips Playwright's checks that the button
  // can be clicked.
  const hasLeft = async () => (await reopen.isVisible()) || back.click({ force: true })
  await expect.poll(hasLeft, { interval: 500 }).toBe(true)
  await reopen.click()
  await page.getByRole('navigation').waitFor()
})

test('a second start is refused the data of the first', async () => {
  // The second process gets free ports but the same folder, so only the folder can stand in its
  // way. It exits, and startProcess rejects with what it had printed, which the pattern is matched
  // against.
  const second = startProcess(await settingsWithFreePorts(system.dataFolder))
  await expect(second).rejects.toThrow(/is in use: .* PLUMO_DATA/)
})
