/** How quickly projects are shown, played and exported. */

import type { measure as measurePage } from '../bench_pages/projects/main.ts'
import { onEnginePage } from './engine_page.ts'
import type { Measurement } from './measurement.ts'

export async function measure(): Promise<Measurement[]> {
  return onEnginePage('projects', async (page) => {
    const { late, seeks, exporting, soundDelay } =
      await page.evaluate<Awaited<ReturnType<typeof measurePage>>>('measure()')
    return [
      {
        name: 'export of 10 s with a filter, a subtitle and music, beside decoding and encoding',
        value: exporting,
        unit: '×',
        aim: 3,
      },
      {
        name: 'pictures of a playing project that come too late',
        value: late.share * 100,
        unit: '%',
        aim: 5,
      },
      {
        name: 'frame of the page meanwhile, beside one at rest',
        value: late.frame,
        unit: '×',
        aim: 1.1,
      },
      { name: 'a seek, beside decoding its picture', value: seeks, unit: '×', aim: 1.5 },
      { name: 'between a flash and its beep in an export', value: soundDelay, unit: 'ms', aim: 20 },
    ]
  })
}
