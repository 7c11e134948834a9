import { afterAll, beforeAll, test } from 'vitest'
import { logIn } from './log_in.ts'
import { phoneSize, type RunningSystem, startSystem } from './system.ts'

let system: RunningSystem
beforeAll(async () => {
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
  await page.getByRole('navigation').getByText('创作').click()
  await tap('编辑')
  await page.getByRole('button', { name: /^照片/ }).first().click()
  await page.getByRole('button', { name: '移除素材 1' }).waitFor()
  await tap('完成')
  await page.getByText('浏览器缺少 WebGL 2，不能制作视频，请开启图形加速').waitFor()
})
