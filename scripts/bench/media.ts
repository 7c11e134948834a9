/** What the media engine's work costs, and whether the page goes on smoothly meanwhile. */

import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium } from 'playwright'
import { build } from 'vite'
import { builtPage } from '#host/device/page_source.ts'
import { startPhone } from '#host/device/phone_server.ts'
import { readSettings } from '#host/device/settings.ts'
import { phoneSize } from '../../e2e/system.ts'
import type { measure as measurePage } from '../bench_pages/media/main.ts'
import { chromiumPath } from '../chromium.js'
import type { Measurement } from './measurement.ts'

export async function measure(): Promise<Measurement[]> {
  const folder = await mkdtemp(join(tmpdir(), 'plumo-bench-'))
  const outDir = join(folder, 'page')
  await build({
    configFile: false,
    root: join(import.meta.dirname, '../bench_pages/media'),
    logLevel: 'error',
    worker: { format: 'es' },
    build: { outDir },
  })
  const settings = readSettings({ PLUMO_DATA: join(folder, 'phone') })
  const phone = await startPhone(settings, 0, () => builtPage(outDir))
  const browser = await chromium.launch({ executablePath: chromiumPath() ?? 'chromium' })
  try {
    const page = await browser.newPage({ viewport: phoneSize })
    await page.goto(phone.url)
    const { transcoding, strip, frame, longestFrame } =
      await page.evaluate<Awaited<ReturnType<typeof measurePage>>>('measure()')
    return [
      {
        name: '10 s of 1080p film to a slot, beside encoding its pictures',
        value: transcoding.upright,
        unit: '×',
        aim: 1.5,
      },
      {
        name: 'the same of a film that is stored lying',
        value: transcoding.lying,
        unit: '×',
        aim: 1.5,
      },
      {
        name: '20 thumbnails of 3 minutes, beside decoding their key frames',
        value: strip,
        unit: '×',
        aim: 2,
      },
      {
        name: 'frame while a slot and a strip are filled, beside one at rest',
        value: frame,
        unit: '×',
        aim: 1.1,
      },
      { name: 'the longest frame meanwhile', value: longestFrame, unit: 'ms', aim: 50 },
    ]
  } finally {
    await browser.close()
    phone.close()
    await rm(folder, { recursive: true })
  }
}
