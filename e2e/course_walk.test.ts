import { afterAll, beforeAll, expect, test } from 'vitest'
import { phoneSize, type RunningSystem, startSystem } from './system.ts'

let system: RunningSystem
beforeAll(async () => {
  system = await startSystem()
})
afterAll(() => system.stop())

test('the third lesson of a course plays at double speed, with its slides', async () => {
  const app = await system.openApp(phoneSize)
  const tap = (name: string | RegExp) => app.getByRole('button', { name, exact: true }).click()
  await tap('同意')
  await tap('创意学院')
  const college = app.getByRole('tabpanel', { name: '学院课程' })
  await college.getByRole('button', { name: /^十二课学会拍广告/ }).click()

  await app.getByRole('tab', { name: '课程目录' }).click()
  await tap('写一页纸的脚本')
  await app.getByRole('img', { name: '第4页' }).scrollIntoViewIfNeeded()
  await tap('全屏')
  await tap('倍速')
  await tap('2.0X')
  await app.getByRole('status').getByText('2.0X').waitFor()
  await app.goBack()

  // The next lesson keeps the speed.
  await tap('前三秒留住人')
  // The controls are hidden after a speed was chosen.
  await app.mouse.click(phoneSize.width / 2, 100)
  const seekBar = app.getByRole('slider')
  const position = async () => Number(await seekBar.getAttribute('aria-valuenow'))
  await expect.poll(position).toBeGreaterThan(0)
  /** Seconds of the film for each second of a short while, however slowly the rest of it runs. */
  const speed = async () => {
    const [from, start] = [await position(), performance.now()]
    await app.waitForTimeout(3000)
    return ((await position()) - from) / ((performance.now() - start) / 1000)
  }
  await expect.poll(speed).toBeGreaterThan(1.5)
})
