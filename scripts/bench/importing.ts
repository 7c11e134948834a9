/** How long a user waits from picked clips to the editor. */

import { mkdirSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Page } from 'playwright'
import { phoneSize, startSystem } from '../../e2e/system.ts'
import { onEnginePage } from './engine_page.ts'
import { markTaps } from './mark_taps.ts'
import type { Measurement } from './measurement.ts'
import { median, timeOf } from './ratio.ts'

/**
 * With clips of six seconds this gives the 01:00 that timeUntilEditor waits for, so a change here
 * needs a change of that text too.
 */
const clipCount = 10

export const measure = (): Promise<Measurement[]> => onEnginePage('projects', measureBeside)

async function measureBeside(bare: Page): Promise<Measurement[]> {
  const address = await bare.evaluate<string>('takeClip()')
  const clip = Buffer.from(address.slice(address.indexOf(',') + 1), 'base64')
  const system = await startSystem()
  try {
    const album = join(system.dataFolder, 'files/external/album')
    mkdirSync(album, { recursive: true })
    // Taps the consent button once, on a page of its own; the timed pages open on the same system
    // and do not tap it again.
    const first = await system.openPage(system.url, phoneSize)
    await first.getByRole('button', { name: '同意', exact: true }).click()
    await first.close()
    // Newer than the samples, so that they are seen first.
    for (let index = 0; index < clipCount; index++) writeFileSync(join(album, `${index}.mp4`), clip)

    const times: number[] = []
    const bareTimes: number[] = []
    // The app and the bare copying take turns, so a slow spell of the machine can touch both.
    // Medians of 5 s and 2 s would give 2.5, just the aim.
    for (let turn = 0; turn < 7; turn++) {
      const page = await system.openPage(system.url, phoneSize)
      times.push(await timeUntilEditor(page))
      await page.close()
      bareTimes.push(await timeOf(() => bare.evaluate('measurements.copyAndLook()')))
    }
    const name = `from ${clipCount} picked clips until the editor stands, beside copying them and decoding a picture of each`
    return [{ name, value: median(times) / median(bareTimes), unit: '×', aim: 2.5 }]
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
  // The remove button with the last number shows that all picks have arrived, so none of them
  // falls into the measured time.
  await page.getByRole('button', { name: `移除素材 ${clipCount}` }).waitFor()
  await markTaps(page)
  await tap('完成')
  // Playwright's own waiting looks twice a second only.
  const time = await page.waitForFunction(() => {
    const stands =
      document.body.textContent.includes('00:00/01:00') && document.querySelector('canvas')
    // Measured by the page's own clock from the mark 'tapped', so markTaps has to run before the
    // final tap. While the text or the canvas is missing, the falsy result makes Playwright look
    // again; the duration ends the wait.
    return stands && performance.measure('opened', 'tapped').duration
  })
  return Number(await time.jsonValue())
}
