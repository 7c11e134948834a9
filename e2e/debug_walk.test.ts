/*
 * Walks through the debug tools with two pages at once: the app at phone size and the desk, a wide
 * page opened at the address that the app's debug panel shows. Most steps act on one page and
 * check the effect on the other, or in the data folder on disk. The order matters: the draft saved
 * at the start is counted later in the database, and the captured feed request is the one that
 * gets rewritten, slowed down and set free again.
 */
import { readdir, stat } from 'node:fs/promises'
import { join } from 'node:path'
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

test('a tester looks from the desk into the app, and changes what it gets', {
  timeout: 300_000,
}, async () => {
  // Over a fast link: whole films pass the app on their way to the tester.
  const app = await system.openPage(system.url, phoneSize)
  const tap = (name: string | RegExp) => app.getByRole('button', { name, exact: true }).click()
  const showTab = (name: string) => app.getByRole('navigation').getByText(name).click()
  await tap('同意')
  await logIn(app)
  // Leaves one row in the table that the SQL below counts.
  await saveDraft(app)

  const { url, pin } = await openTools(app)
  const desk = await system.openPage(url, { width: 1280, height: 800 })
  const press = (name: string | RegExp) => desk.getByRole('button', { name, exact: true }).click()
  const open = (name: string) => desk.getByRole('link', { name, exact: true }).click()
  const pinField = desk.getByLabel(/PIN/)
  // Picks a PIN that is sure to be wrong, even if the real one happens to be 0000.
  await pinField.fill(pin === '0000' ? '1111' : '0000')
  await pinField.press('Enter')
  await desk.getByText('PIN 不正确').waitFor()
  await pinField.fill(pin)
  await pinField.press('Enter')

  // The request of a feed is found by the feed's content.
  await desk.getByRole('switch', { name: '抓包' }).click()
  // Capturing has to be on before the tab is opened, or the feed's request would be missed.
  await desk.getByRole('switch', { name: '抓包', checked: true }).waitFor()
  await showTab('灵感')
  const cards = app.locator('figure:visible')
  const caption = (await cards.first().getAttribute('aria-label')) ?? ''
  await desk.getByLabel('筛选请求').fill(caption)
  const requests = desk.getByRole('listbox', { name: '请求' }).getByRole('option')
  await requests.first().click()
  const response = desk.getByRole('region', { name: '响应' })
  await response.getByText(caption).first().waitFor()

  await press('改写')
  const answer = desk.getByLabel('应答的内容')
  // Only the caption changes, wherever it occurs; the rest of the reply stays as the server sent
  // it, so the app can still read it.
  await answer.fill((await answer.inputValue()).replaceAll(caption, '测试员写的标题'))
  await press('应答')
  await response.getByRole('switch', { name: '自定应答', checked: true }).waitFor()
  await desk.getByLabel('网速').selectOption('2G · 20 KB/s')
  // Taken before the taps, so it covers the whole wait. At 20 KB/s, a reply of more than 20 KB
  // needs over a second.
  const start = Date.now()
  // The answer was written for the request made on opening the tab. The same feed is now asked for
  // with a filter, and the written title has to come first all the same.
  await filterFeed(app, '金融', '银行')
  await expect.poll(() => cards.first().getAttribute('aria-label')).toBe('测试员写的标题')
  // The reply has more than 20 KB.
  expect(Date.now() - start).toBeGreaterThan(1_000)

  await desk.getByLabel('网速').selectOption('不限速')
  // Another filter lies in between, so that choosing 金融 and 银行 again is a change.
  await filterFeed(app, '游戏', '角色扮演')
  await response.getByRole('switch', { name: '自定应答' }).click()
  await response.getByRole('switch', { name: '自定应答', checked: false }).waitFor()
  // The app has just got the changed reply to the same request, and must not take it from memory.
  await filterFeed(app, '金融', '银行')
  await expect.poll(() => cards.first().getAttribute('aria-label')).not.toBe('测试员写的标题')

  await open('数据库')
  await press('darft')
  await desk.getByRole('columnheader', { name: /^data/ }).waitFor()
  await desk.getByRole('tab', { name: '控制台' }).click()
  // Three cases in one input: a semicolon inside quotes must not split the statement, the count
  // must be the 1 draft saved above, and the broken last statement must report its error without
  // hiding the first one's row.
  await desk.getByLabel('SQL').fill("SELECT 'a;b' AS x, count(*) AS drafts FROM darft; SELEC")
  await desk.getByLabel('SQL').press('Control+Enter')
  await desk.getByRole('row', { name: 'a;b 1' }).waitFor()
  await desk.getByText(/syntax error/).waitFor()

  await open('文件')
  for (const folder of ['ExtRoot', 'album']) await press(folder)
  const album = join(system.dataFolder, 'files/external/album')
  const film = (await readdir(album)).find((name) => name.endsWith('.mp4')) ?? ''
  // Listens before the press, since a download that starts at once would otherwise be missed.
  const download = desk.waitForEvent('download')
  await press(`下载 ${film}`)
  // The path is given only once the download has finished, so the size is that of the whole file.
  const { size } = await stat(await (await download).path())
  expect(size).toBe((await stat(join(album, film))).size)

  await open('页面')
  await desk.getByLabel('页面地址').fill('plumo://dock/about')
  await desk.getByLabel('页面地址').press('Enter')
  await desk.getByText('RouteSettings("plumo://dock/about", {})').waitFor()
  await app.getByText('关于', { exact: false }).filter({ visible: true }).first().waitFor()

  await open('屏幕')
  await desk.getByAltText('手机屏幕').waitFor()
  await press('录屏')
  // Matches 3 to 9 and any number of two or more digits, so a count that is first seen at 12
  // passes too.
  await desk.getByText(/正在录屏 ([3-9]|\d\d+) 秒/).waitFor()
  await press('停止录屏')
  // The duration is NaN until the video's metadata has loaded. NaN fails the comparison, so the
  // poll tries again.
  const length = () =>
    desk.locator('video').evaluate((video: HTMLVideoElement) => Math.floor(video.duration))
  await expect.poll(length).toBeGreaterThanOrEqual(3)
})

async function saveDraft(app: Page): Promise<void> {
  await beginFilm(app)
  await app.getByRole('button', { name: '修改封面' }).waitFor()
  // Leaving the editor brings up the question whether to keep the draft. The editor's button must
  // be gone before the caller goes on.
  await app.goBack()
  await app.getByText('保存至草稿箱').click()
  await app.getByRole('button', { name: '修改封面' }).waitFor({ state: 'detached' })
}

/** The address and the PIN that the debug panel shows. */
async function openTools(app: Page): Promise<{ url: string; pin: string }> {
  await app.getByRole('navigation').getByText('我的').click()
  await app.getByRole('button', { name: '设置', exact: true }).click()
  await app.getByText('开发调试').click()
  await app.getByRole('button', { name: '调试工具' }).click()
  const panel = app.getByRole('region', { name: 'QDebugTools' })
  // The PIN is pressed before the text is read, as the digits are taken from the text that
  // follows.
  await panel.getByRole('button', { name: /^PIN/ }).click()
  const text = await panel.innerText()
  await app.getByRole('button', { name: '调试工具' }).click()
  await panel.waitFor({ state: 'detached' })
  // The button would lie over others.
  await app.getByRole('button', { name: '调试工具' }).dblclick()
  await app.goBack()
  // The address runs up to the next white space, and of PIN:4821 only 4821 is kept. A text without
  // a match gives an empty string.
  return { url: text.match(/http:\S+/)?.[0] ?? '', pin: text.match(/PIN:(\d+)/)?.[1] ?? '' }
}

/**
 * The button that opens the filter bears the last choice: 投放行业 at first, later 银行 or 角色扮演. A walk
 * that chooses another part has to add it to this pattern.
 */
async function filterFeed(app: Page, industry: string, part: string): Promise<void> {
  await app
    .getByRole('button', { name: /^(投放行业|银行|角色扮演)$/ })
    .first()
    .click()
  await app.getByRole('button', { name: industry, exact: true }).click()
  await app.getByRole('button', { name: part, exact: true }).click()
}
