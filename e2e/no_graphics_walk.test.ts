/*
 * Runs the app in a Chromium without WebGL and expects two messages: one at the start, which is
 * dismissed, and one where the film would be made.
 */
import { afterAll, beforeAll, test } from 'vitest'
import { beginFilm } from './begin_film.ts'
import { logIn } from './log_in.ts'
import { phoneSize, type RunningSystem, startSystem } from './system.ts'

let system: RunningSystem
beforeAll(async () => {
  // Both switches are needed: with the first alone, Chromium could still draw WebGL in software.
  system = await startSystem(['--disable-gpu', '--disable-software-rasterizer'])
})
afterAll(() => system.stop())

test('a browser that cannot draw films is told so, and no photo is blamed', async () => {
  const page = await system.openApp(phoneSize)
  const tap = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).click()
  const notice = page.getByText('此浏览器缺少 WebGL 2，不能制作视频，请改用')
  await notice.waitFor()
  await tap('知道了')
  await notice.waitFor({ state: 'detached' })

  await tap('同意')
  await logIn(page)
  await beginFilm(page)
  await page.getByText('浏览器缺少 WebGL 2，不能制作视频，请开启图形加速').waitFor()
})
