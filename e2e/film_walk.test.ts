/*
 * Makes a film from a photo and ends the app in the middle of the work, to show that the draft
 * survives and that the export happens once. The subtitle serves as the mark: it is looked for in
 * the database before the crash and in the editor after it. The database is read directly from the
 * system's data folder, beside the running app.
 */
import { join } from 'node:path'
import Database from 'better-sqlite3'
import type { Page } from 'playwright'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { beginFilm } from './begin_film.ts'
import { logIn } from './log_in.ts'
import { phoneSize, type RunningSystem, startSystem } from './system.ts'

let system: RunningSystem
beforeAll(async () => {
  system = await startSystem()
})
afterAll(() => system.stop())

test('a photo becomes a film once, with a subtitle and a cover, though the phone ends the app between', {
  timeout: 300_000,
}, async () => {
  // Assigned anew after the crash. The function tap reads the variable at each call and so follows
  // to the new page, but the timeout belongs to a page and has to be set again.
  let page = await system.openApp(phoneSize)
  page.setDefaultTimeout(120_000)
  const tap = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).click()
  await tap('同意')
  await logIn(page)

  await beginFilm(page)

  await tap('文字')
  await tap('添加字幕')
  const subtitle = '夏日限定 Summer Sale'
  await page.getByRole('textbox', { name: '字幕内容' }).fill(subtitle)
  await tap('确定')

  await endInBackground(page, subtitle)
  page = await system.openApp(phoneSize)
  page.setDefaultTimeout(120_000)
  await page.getByRole('navigation').getByText('我的').click()
  await page.getByText('草稿', { exact: true }).click()
  await page.getByRole('button', { name: '草稿', exact: true }).click()
  await tap('文字')
  await page.getByText(subtitle).first().waitFor()

  await tap('修改封面')
  await tap('添加封面样式')
  await tap('样式 2')
  await tap('完成')
  await tap('保存')

  // Two quick presses must still give one film, which the count at the end checks.
  await page.getByRole('button', { name: '导出' }).dblclick()
  await page.getByText('请不要关闭页面，正在为您保存视频').waitFor()
  await page.getByText('已保存到相册').waitFor()
  // No rows join to an empty string: the export has removed the draft.
  await expect.poll(readDrafts).toBe('')
  await tap('完成')
  const films = page.getByText('00:03', { exact: true })
  await films.first().waitFor()
  expect(await films.count()).toBe(1)
})

/**
 * As phones do when they need the memory: the app is hidden, and some time later it is gone. By then
 * it has stored a draft with this text.
 */
async function endInBackground(page: Page, text: string): Promise<void> {
  await page.evaluate(() => {
    // A property on the document itself hides the browser's own one, so the app's handler sees a
    // hidden page when the event arrives.
    Object.defineProperty(document, 'hidden', { value: true })
    document.dispatchEvent(new Event('visibilitychange'))
  })
  await expect.poll(readDrafts).toContain(text)
  const browser = await page.context().newCDPSession(page)
  // Listens before the command is sent, or the crash could come first and be missed.
  const crashed = page.waitForEvent('crash')
  // The crashed page sends no reply.
  browser.send('Page.crash').catch(() => {})
  await crashed
  await page.context().close()
}

/**
 * Opens the file anew for each look, so a poll sees what is stored by now. Pluck gives the bare
 * column values instead of row objects.
 */
function readDrafts(): string {
  const path = join(system.dataFolder, 'files/databases/vela.db')
  const database = new Database(path, { readonly: true })
  const drafts = database.prepare('SELECT data FROM darft').pluck().all()
  database.close()
  return drafts.join()
}
