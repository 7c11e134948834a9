/** How much the page loads before the app stands, and how long that takes. */

import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { gzipSync } from 'node:zlib'
import { phoneSize, type RunningSystem, startSystem } from '../../e2e/system.ts'
import { root } from '../run.js'
import { buildPage } from '../set_up.js'
import type { Measurement } from './measurement.ts'
import { median } from './ratio.ts'

/**
 * Builds the page anew first, so the size is that of the present code and not of an earlier build.
 */
export async function count(): Promise<Measurement[]> {
  await buildPage()
  const value = await firstScriptSize(join(root, 'build/page'))
  return [{ name: 'first script, compressed', value, unit: 'kB', aim: 200 }]
}

export async function measure(): Promise<Measurement[]> {
  const system = await startSystem()
  try {
    const value = await startTime(system)
    return [{ name: 'until the five tabs stand', value, unit: 'ms', aim: 1000 }]
  } finally {
    await system.stop()
  }
}

/** The script that the page names, with all that it needs before it can run. */
async function firstScriptSize(folder: string): Promise<number> {
  const page = await readFile(join(folder, 'index.html'), 'utf8')
  // Finds scripts named by `src` and those in `modulepreload` links: `src="/assets/a.js"` gives
  // `/assets/a.js`, which `join` places inside the folder despite its leading slash.
  const scripts = [...page.matchAll(/(?:src|modulepreload"[^>]* href)="([^"]+\.js)"/g)]
  const sizes = scripts.map(async ([, address = '']) => {
    // Each file is compressed by itself, as it would be sent, and the sizes are added: 120,000 and
    // 50,000 bytes make 170 kB.
    return gzipSync(await readFile(join(folder, address))).length
  })
  return (await Promise.all(sizes)).reduce((sum, size) => sum + size, 0) / 1000
}

async function startTime(system: RunningSystem): Promise<number> {
  const times: number[] = []
  // Seven pages one after another, each closed before the next opens; the median keeps a single
  // slow start from deciding the figure.
  for (let run = 0; run < 7; run++) {
    const page = await system.openPage(system.url, phoneSize)
    // Gives false until there are five buttons, then the page's own clock, which starts with its
    // navigation.
    const time = await page.waitForFunction(
      () => document.querySelectorAll('nav button').length === 5 && performance.now(),
    )
    times.push(Number(await time.jsonValue()))
    await page.close()
  }
  return median(times)
}
