/*
 * Walks on a phone-sized page through the list of materials: sorting, filters, a change of
 * account, and the details of one material. The ids shown after the login are the measure for what
 * follows: a sort must change them, and taking it back or returning to the first account must
 * restore them. The steps share one page and one system, so each starts from what the ones before
 * it left.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { logIn } from './log_in.ts'
import { phoneSize, type RunningSystem, startSystem } from './system.ts'

let system: RunningSystem
beforeAll(async () => {
  system = await startSystem()
})
afterAll(() => system.stop())

const idPattern = /\d{10,}/
const path = '/rest/creative/statistics/asset/analysis/app/list'

test('an advertiser looks which materials work, in one account and another', async () => {
  const page = await system.openApp(phoneSize)
  const tap = (name: string) => page.getByRole('button', { name, exact: true }).click()
  const rows = page.locator('[data-index]').filter({ visible: true })
  /** The numbers of the materials at the top. */
  const shown = async () =>
    (await rows.allInnerTexts()).slice(0, 6).map((row) => row.match(idPattern)?.[0])
  // The sixth line of each row's text. Its comma goes because Number cannot read it: "1,234"
  // becomes "1234".
  const conversions = async () =>
    (await rows.allInnerTexts()).slice(0, 6).map((row) => row.split('\n')[5]?.replace(',', ''))

  await tap('同意')
  await logIn(page)
  await rows.first().waitFor()
  const usual = await shown()

  await tap('转化数')
  await expect.poll(shown).not.toEqual(usual)
  const figures = (await conversions()).map(Number)
  expect(figures).toEqual(figures.toSorted((one, other) => other - one))
  const top = async () => (await rows.first().boundingBox())?.y
  const place = await top()
  // The reply to the second tap comes last, and must be ignored.
  await fetch(`${system.serverUrl}_switches`, {
    method: 'POST',
    body: JSON.stringify({ path, delay: 1000, times: 1 }),
  })
  await tap('转化数')
  // The list keeps its place for the next tap.
  expect(await top()).toBe(place)
  await tap('转化数')
  await expect.poll(shown).toEqual(usual)
  // Outlasts the delay of 1000 ms, so the late reply has come by now and would show if the list
  // had taken it.
  await page.waitForTimeout(1200)
  expect(await shown()).toEqual(usual)

  await tap('昨日消耗')
  await tap('近7日消耗')
  await tap('行业选择')
  await tap('电商')
  await tap('美妆个护')
  await expect.poll(() => rows.count()).toBeLessThan(6)

  await tap('星野互动传媒')
  await page.getByRole('textbox').fill('abc')
  await page.getByRole('button', { name: 'ABC Kids' }).click()
  // The filters of the other account are forgotten.
  await page.getByRole('button', { name: '行业选择' }).waitFor()
  await expect.poll(() => rows.count()).toBe(6)

  await tap('ABC Kids 少儿英语')
  await page.getByText('最近使用').waitFor()
  await page.getByRole('button', { name: '星野互动传媒' }).click()
  await expect.poll(shown).toEqual(usual)
  await page.mouse.move(300, 500)
  await page.mouse.wheel(160, 700)
  const material = page.locator('[data-index="10"]')
  // Waits until the sideways part of the scrolling has arrived, since the place remembered next is
  // compared after the return.
  await expect.poll(async () => (await material.boundingBox())?.x).toBe(-144)
  const before = await material.boundingBox()
  const [id] = (await material.innerText()).match(idPattern) ?? []
  await material.getByText('素材ID').click()
  await page.getByText('素材详情').waitFor()
  const calls = async () => (await fetch(`${system.serverUrl}_calls`)).text()
  // The comma closes the number, so a longer id that merely begins with these digits does not
  // match.
  await expect.poll(calls).toContain(`"photoId":${id},`)
  await tap('返回')
  await expect.poll(() => material.boundingBox()).toEqual(before)
})
