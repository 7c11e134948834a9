/*
 * Makes a film from a template: unlocks it by sharing, fills its three slots with photos, changes
 * a text and a photo, and exports the result. The number of films of nine seconds in the user's
 * list frames the walk: four before, five after the export.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { logIn } from './log_in.ts'
import { phoneSize, type RunningSystem, startSystem } from './system.ts'

let system: RunningSystem
beforeAll(async () => {
  system = await startSystem()
})
afterAll(() => system.stop())

test('a template becomes a film with the own photos and the own words', {
  timeout: 300_000,
}, async () => {
  const page = await system.openApp(phoneSize)
  // Holds for Playwright's own waits. `expect.poll` keeps its own limit, so the export is awaited
  // with waitFor before the films are counted.
  page.setDefaultTimeout(120_000)
  const tap = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).click()
  const pick = (photo: number) => page.getByRole('button', { name: /^照片/ }).nth(photo).click()
  await tap('同意')
  await logIn(page)

  const tabs = page.getByRole('navigation')
  const films = page.getByText('00:09', { exact: true })
  await tabs.getByText('我的').click()
  await page.getByRole('tab', { name: '模板视频' }).click()
  await expect.poll(() => films.count()).toBe(4)

  await tabs.getByText('创作').click()
  await tap(/全场五折/)
  await tap('分享微信好友，免费解锁使用')
  await tap('分享')
  await tap('使用模板')
  await page.getByText('请选择3个素材').waitFor()
  // Each photo must have arrived before the next is tapped, which ties photo 0 to slot 1, photo 1
  // to slot 2 and photo 2 to slot 3.
  for (const photo of [0, 1, 2]) {
    await pick(photo)
    await page.getByRole('button', { name: `移除素材 ${photo + 1}` }).waitFor()
  }
  await tap('导入')

  // The text is changed, then a photo: the one leaves the other alone.
  await tap('编辑文字')
  await tap('编辑“这个周末 全场五折”')
  await page.getByRole('textbox', { name: '文字内容' }).fill('新店开业')
  await tap('确定')
  await page.getByRole('button', { name: '编辑“新店开业”' }).waitFor()
  await tap('完成')
  // While it plays, the row of pictures moves on by itself.
  await tap('暂停')
  const slot = page.getByRole('button', { name: /素材 2$/ })
  if ((await slot.getAttribute('aria-current')) === 'false') await slot.click()
  // A tap just after that would only select the slot again.
  await page.getByRole('button', { name: '编辑素材 2', exact: true }).waitFor()
  await page.waitForTimeout(400)
  await tap('编辑素材 2')
  await tap('替换素材')
  // The fifth photo, which is none of the three imported before.
  await pick(4)
  await tap('完成')
  await tap('编辑文字')
  await page.getByRole('button', { name: '编辑“新店开业”' }).waitFor()
  await page.goBack()

  await tap('导出')
  await page.getByText('请不要关闭页面，正在为您保存视频').waitFor()
  await page.getByText('已保存到相册').waitFor()
  await tap('完成')
  await expect.poll(() => films.count()).toBe(5)
})
