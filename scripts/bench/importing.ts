/** How long a user waits from picked clips to the editor. */

import { mkdirSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Page } from 'playwright'
import { phoneSize, startSystem } from '../../e2e/system.ts'
import { onEnginePage } from './engine_page.ts'
import { markTaps } from './mark_taps.ts'
import type { Measurement } from './measurement.ts'
import { median } from './ratio.ts'

const clipCount = 10

export async function measure(): Promise<Measurement[]> {
  const clip = await onEnginePage('projects', async (page) => {
    const address = await page.evaluate<string>('takeClip()')
    return Buffer.from(address.slice(address.indexOf(',') + 1), 'base64')
  })
  const system = await startSystem()
  try {
    const album = join(system.dataFolder, 'files/external/album')
    mkdirSync(album, { recursive: true })
    const first = await system.openApp(phoneSize)
    await first.getByRole('button', { name: '同意', exact: true }).click()
    await first.close()
    // Newer than the samples, so that they are seen first.
    for (let index = 0; index < clipCount; index++) writeFileSync(join(album, `${index}.mp4`), clip)

    const times: number[] = []
    for (let run = 0; run < 3; run++) {
      const page = await system.openApp(phoneSize)
      times.push(await timeUntilEditor(page))
      await page.close()
    }
    const name = `from ${clipCount} picked clips of 6 s until the editor stands`
    return [{ name, value: median(times), unit: 'ms', aim: 500 }]
  } finally {
    await system.stop()
  }
}

async function timeUntilEditor(page: Page): Promise<number> {
  const tap = (name: string | RegExp) => page.getByRole('button', { name }).first().click()
  await page.getByRole('navigation').getByText('创作').click()
  await tap('编辑')
  const clips = page.getByRole('button', { name: /^视频 00:06/ })
  for (let index = 0; index < clipCount; index++) await clips.nth(index).click()
  await page.getByRole('button', { name: `移除素材 ${clipCount}` }).waitFor()
  await markTaps(page)
  await tap('完成')
  // Playwright's own waiting looks twice a second only.
  const time = await page.waitForFunction(() => {
    const stands =
      document.body.textContent.includes('00:00/01:00') && document.querySelector('canvas')
    return stands && performance.measure('opened', 'tapped').duration
  })
  return Number(await time.jsonValue())
}
