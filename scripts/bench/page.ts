/** How much the page loads before the app stands, and how long that takes. */

import { gzipSync } from 'node:zlib'
import { phoneSize, type RunningSystem, startSystem } from '../../e2e/system.ts'
import type { Measurement } from './measurement.ts'
import { median } from './ratio.ts'

export async function measure(): Promise<Measurement[]> {
  const system = await startSystem()
  try {
    return [
      {
        name: 'first script, compressed',
        value: await firstScriptSize(system.url),
        unit: 'kB',
        aim: 200,
      },
      { name: 'until the five tabs stand', value: await startTime(system), unit: 'ms', aim: 1000 },
    ]
  } finally {
    await system.stop()
  }
}

/** The script that the page names, with all that it needs before it can run. */
async function firstScriptSize(url: string): Promise<number> {
  const page = await (await fetch(url)).text()
  const scripts = [...page.matchAll(/(?:src|modulepreload"[^>]* href)="([^"]+\.js)"/g)]
  const sizes = scripts.map(async ([, address = '']) => {
    const script = await (await fetch(new URL(address, url))).bytes()
    return gzipSync(script).length
  })
  return (await Promise.all(sizes)).reduce((sum, size) => sum + size, 0) / 1000
}

async function startTime(system: RunningSystem): Promise<number> {
  const times: number[] = []
  for (let run = 0; run < 7; run++) {
    const page = await system.openApp(phoneSize)
    const time = await page.waitForFunction(
      () => document.querySelectorAll('nav button').length === 5 && performance.now(),
    )
    times.push(Number(await time.jsonValue()))
    await page.close()
  }
  return median(times)
}
