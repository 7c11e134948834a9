/*
 * Puts a song from a category into a video project, deletes it from the timeline and fetches it
 * again from the tab of used songs. The second half needs the first, which makes the song a used
 * one.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { laptopSize, type RunningSystem, startSystem } from './system.ts'

let system: RunningSystem
beforeAll(async () => {
  system = await startSystem()
})
afterAll(() => system.stop())

test('a song of a category comes into the video, and again from those that were used', async () => {
  const page = await system.openApp(laptopSize)
  // Playwright ignores `exact` for a regular expression: '编辑' must be the whole name, while /^湖面/
  // also finds names that go on after it.
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
  const use = (song: RegExp) =>
    page
      .locator('[data-index]')
      .filter({ has: button(song) })
      .getByRole('button', { name: '使用' })
      .click()
  const onTimeline = button('湖面')

  await button('同意').click()
  await page.getByRole('navigation').getByText('创作').click()
  await button('编辑').click()
  await button(/^视频 00:06/)
    .first()
    .click()
  await button(/^移除素材/).waitFor()
  await button('完成').click()

  await button('点击添加音乐').click()
  await button(/安静/).click()
  await button(/^湖面/).click()
  await expect.poll(() => button(/^湖面/).getAttribute('aria-pressed')).toBe('true')
  await use(/^湖面/)
  // The library must be gone before the timeline behind it is tapped.
  await page.getByText('音乐库').waitFor({ state: 'detached' })

  await onTimeline.click()
  await button('删除').click()
  await page.getByRole('dialog').getByRole('button', { name: '删除' }).click()
  await onTimeline.waitFor({ state: 'detached' })
  await button('点击添加音乐').click()
  await page.getByRole('tab', { name: '用过' }).click()
  await use(/^湖面/)
  await page.getByText('音乐库').waitFor({ state: 'detached' })
  await onTimeline.waitFor()
})
