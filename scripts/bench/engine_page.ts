/** A page with the phone's media engine, built and opened on a fresh phone for one measurement. */

import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium, type Page } from 'playwright'
import { build } from 'vite'
import { builtPage } from '#host/device/page_source.ts'
import { startPhone } from '#host/device/phone_server.ts'
import { readSettings } from '#host/device/settings.ts'
import { phoneSize } from '../../e2e/system.ts'
import { chromiumPath } from '../chromium.js'

interface Surroundings {
  /** Is given the folder of the phone's album. */
  readonly fillAlbum?: (album: string) => unknown
  /** A folder whose files the page can load. */
  readonly publicDir?: string
}

/** `name`: the page's folder in `bench_pages`. */
export async function onEnginePage<Result>(
  name: string,
  run: (page: Page) => Promise<Result>,
  { fillAlbum, publicDir }: Surroundings = {},
): Promise<Result> {
  const folder = await mkdtemp(join(tmpdir(), 'plumo-bench-'))
  const outDir = join(folder, 'page')
  await build({
    configFile: false,
    root: join(import.meta.dirname, '../bench_pages', name),
    publicDir: publicDir ?? false,
    logLevel: 'error',
    worker: { format: 'es' },
    build: { outDir, assetsDir: 'code', target: 'es2023' },
  })
  const settings = readSettings({ PLUMO_DATA: join(folder, 'phone') })
  await fillAlbum?.(join(settings.dataFolder, 'files/external/album'))
  const phone = await startPhone(settings, 0, () => builtPage(outDir))
  const browser = await chromium.launch({ executablePath: chromiumPath() ?? 'chromium' })
  try {
    const page = await browser.newPage({ viewport: phoneSize, hasTouch: true })
    await page.goto(phone.url)
    return await run(page)
  } finally {
    await browser.close()
    phone.close()
    await rm(folder, { recursive: true })
  }
}
