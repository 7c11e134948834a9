/** What 200 swipes through the full-screen player cost. */

import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { type CDPSession, chromium, type Page } from 'playwright'
import { build } from 'vite'
import { builtPage } from '#host/device/page_source.ts'
import { startPhone } from '#host/device/phone_server.ts'
import { readSettings } from '#host/device/settings.ts'
import { phoneSize } from '../../e2e/system.ts'
import { chromiumPath } from '../chromium.js'
import { heapSize } from './heap_size.ts'
import type { Measurement } from './measurement.ts'

export function count(): Promise<Measurement[]> {
  return onPlayerPage(async (page, hand) => {
    await swipe(page, hand, 10)
    const { mostPlayers } = await countsOf(page)
    return [{ name: 'the most films open in a feed', value: mostPlayers, unit: 'films', aim: 3 }]
  })
}

export function measure(): Promise<Measurement[]> {
  return onPlayerPage(async (page, hand) => {
    const atRest = await frameTime(page, () => page.waitForTimeout(2000))
    await swipe(page, hand, 50)
    const heapBefore = await heapSize(hand)
    const swiping = await frameTime(page, () => swipe(page, hand, 150))
    const heap = await heapSize(hand)
    const { restsWithoutPicture } = await countsOf(page)
    return [
      {
        name: 'frame while swiping through films, beside one at rest',
        value: swiping / atRest,
        unit: '×',
        aim: 1.1,
      },
      { name: 'came to rest without a picture', value: restsWithoutPicture, unit: 'films', aim: 0 },
      {
        name: 'memory after 200 swipes, beside that after 50',
        value: heap / heapBefore,
        unit: '×',
        aim: 1.1,
      },
    ]
  })
}

async function onPlayerPage<Result>(
  run: (page: Page, hand: CDPSession) => Promise<Result>,
): Promise<Result> {
  const folder = await mkdtemp(join(tmpdir(), 'plumo-bench-'))
  const outDir = join(folder, 'page')
  await build({
    configFile: false,
    root: join(import.meta.dirname, '../bench_pages/player'),
    publicDir: join(import.meta.dirname, '../../assets/sample/clips'),
    logLevel: 'error',
    worker: { format: 'es' },
    build: { outDir, target: 'es2023' },
  })
  const settings = readSettings({ PLUMO_DATA: join(folder, 'phone') })
  const phone = await startPhone(settings, 0, () => builtPage(outDir))
  const browser = await chromium.launch({ executablePath: chromiumPath() ?? 'chromium' })
  try {
    const context = await browser.newContext({ viewport: phoneSize, hasTouch: true })
    const page = await context.newPage()
    await page.goto(phone.url)
    await page.locator('canvas').first().waitFor()
    return await run(page, await context.newCDPSession(page))
  } finally {
    await browser.close()
    phone.close()
    await rm(folder, { recursive: true })
  }
}

const countsOf = (page: Page) =>
  page.evaluate<{
    frames: number
    mostPlayers: number
    rests: number
    restsWithoutPicture: number
    time: number
  }>('({ ...counts, time: performance.now() })')

/** Each as soon as the one before has come to rest. */
async function swipe(page: Page, hand: CDPSession, times: number): Promise<void> {
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
    hand.send('Input.dispatchTouchEvent', { type, touchPoints: y ? [{ x: 200, y }] : [] })
  for (let time = 0; time < times; time++) {
    const { rests } = await countsOf(page)
    await touch('touchStart', 700)
    for (let y = 660; y >= 300; y -= 60) await touch('touchMove', y)
    await touch('touchEnd')
    await page.waitForFunction(`counts.rests > ${rests}`)
  }
}

async function frameTime(page: Page, act: () => Promise<unknown>): Promise<number> {
  const before = await countsOf(page)
  await act()
  const after = await countsOf(page)
  return (after.time - before.time) / (after.frames - before.frames)
}
