/*
 * Follows one live lesson from its announcement through the broadcast to its recording, and then
 * opens a recording whose first part is refused. The test plays both sides: the app's page is the
 * viewer, while teach sends the teacher's actions to the server. The order is that of the lesson
 * itself, as each check depends on the state that the last action left.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { logIn } from './log_in.ts'
import { phoneSize, type RunningSystem, startSystem } from './system.ts'

let system: RunningSystem
beforeAll(async () => {
  system = await startSystem()
})
afterAll(() => system.stop())

/** "本周热门素材点评", which is announced for tomorrow. */
const lesson = 3003

/**
 * Reads the system at each call, so it works only once beforeAll has started it. The content
 * matters for saying something; opening and closing send an empty one.
 */
const teach = (action: string, content = '') =>
  fetch(`${system.serverUrl}live/${lesson}`, {
    method: 'POST',
    body: JSON.stringify({ action, content }),
  })

test('a lesson that is waited for begins, is talked about, ends, and is watched again in parts', async () => {
  const app = await system.openApp(phoneSize)
  const tap = (name: string | RegExp) => app.getByRole('button', { name, exact: true }).click()
  await tap('同意')
  await logIn(app)
  await app.getByRole('navigation').getByText('首页').click()
  await tap('创意学院')
  const college = app.getByRole('tabpanel', { name: '学院课程' })
  const lessons = college.locator('section').filter({ hasText: '直播课堂' })
  await lessons.getByRole('button', { name: '更多' }).click()

  const replays = app.getByRole('tabpanel', { name: '直播回顾' })
  await app.getByRole('tab', { name: '直播回顾' }).click()
  // Waits until the recordings are listed before it turns to the announced lessons.
  await replays.getByRole('button').first().waitFor()
  await app.getByRole('tab', { name: '直播/预告' }).click()
  const announced = app.getByRole('tabpanel', { name: '直播/预告' })
  await announced.getByRole('button', { name: /^本周热门素材点评/ }).click()
  await app.getByText('直播未开始', { exact: true }).waitFor()
  await app.getByRole('tab', { name: '互动留言' }).click()
  await app.getByText('直播未开始，暂无法留言哦～').waitFor()

  await teach('open')
  const field = app.getByRole('textbox', { name: '我要发言' })
  await field.fill('老师好')
  await field.press('Enter')
  await app.getByText('老师好', { exact: true }).waitFor()
  await teach('say', '大家好')
  await app.getByText('大家好', { exact: true }).waitFor()
  // Counted after the teacher's later message has arrived, so that a second copy of the viewer's
  // own message, sent back by the server, would have had time to show.
  expect(await app.getByText('老师好', { exact: true }).count()).toBe(1)
  expect(await field.inputValue()).toBe('')
  await app.getByRole('button', { name: '暂停' }).waitFor()
  await tap('全屏')
  await app.goBack()
  // The back key has left the full screen only: the lesson is still open, with the same tab
  // chosen.
  await field.waitFor()
  expect(await app.getByRole('tab', { name: '互动留言' }).getAttribute('aria-selected')).toBe(
    'true',
  )

  await teach('close')
  await app.getByText('稍后可查看课程回顾').waitFor()
  await tap('返回')
  // The lesson has moved from the announced ones to the recorded ones.
  await announced.getByRole('button', { name: /^本周热门素材点评/ }).waitFor({ state: 'detached' })
  await app.getByRole('tab', { name: '直播回顾' }).click()
  await replays.getByRole('button', { name: /^本周热门素材点评/ }).click()
  await app.getByRole('heading', { name: '本周热门素材点评(1/3)' }).waitFor()
  const seekBar = app.getByRole('slider')
  // The bar's range has to be known before the press on it, or the place pressed would stand for
  // no time in the film.
  await expect.poll(() => seekBar.getAttribute('aria-valuemax')).toBe('192')
  const { width = 0, height = 0 } = (await seekBar.boundingBox()) ?? {}
  // One pixel before the right edge is almost the end of the part, so playing on leads to the
  // second one.
  await seekBar.click({ position: { x: width - 1, y: height / 2 } })
  await app.getByRole('heading', { name: '本周热门素材点评(2/3)' }).waitFor()

  // The server has lost the first part of another one.
  const path = '/udata/pkg/BQ-PLUMO/clips/clip_25-30070.mp4'
  // Set before the lesson is opened, so that the first part already fails on the first try and the
  // player has to move on to the second.
  const body = JSON.stringify({ path, refuse: true })
  await fetch(`${system.serverUrl}_switches`, { method: 'POST', body })
  await tap('返回')
  await replays.getByRole('button', { name: /^探店视频现场拍摄/ }).click()
  await app.getByRole('heading', { name: '探店视频现场拍摄(2/3)' }).waitFor()
})
