/*
 * Picks a clip and a photo from the album for a new project, then adds another photo from within
 * the editor. The length in the editor is the proof: it must differ after the addition.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { phoneSize, type RunningSystem, startSystem } from './system.ts'

let system: RunningSystem
beforeAll(async () => {
  system = await startSystem()
})
afterAll(() => system.stop())

test('from photos and clips of the album to a project in the editor, and more of them into it', async () => {
  const page = await system.openApp(phoneSize)
  const tap = (name: string | RegExp) => page.getByRole('button', { name }).first().click()
  const length = page.getByText(/^00:00\/\d\d:\d\d$/)

  await page.getByRole('button', { name: '同意', exact: true }).click()
  await page.getByRole('navigation').getByText('创作').click()
  await tap('编辑')
  await tap(/^视频 00:06/)
  await tap(/^照片/)
  // The second remove button appears only when both picks have been taken, so "完成" cannot come too
  // early.
  await page
    .getByRole('button', { name: /^移除素材/ })
    .nth(1)
    .waitFor()
  await tap('完成')
  await length.waitFor()
  const before = await length.innerText()

  await tap('添加片段')
  await tap(/^照片/)
  await page.getByRole('button', { name: '移除素材 1' }).waitFor()
  await tap('完成')
  await expect.poll(() => length.innerText()).not.toBe(before)
})
