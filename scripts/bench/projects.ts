/** How quickly projects are shown, played and exported. */

import type { Measurements } from '../bench_pages/projects/main.ts'
import { onEnginePage } from './engine_page.ts'
import type { Measurement } from './measurement.ts'
import { processorTime } from './processor_time.ts'
import { ratio } from './ratio.ts'

export async function measure(): Promise<Measurement[]> {
  return onEnginePage('projects', async (page) => {
    // The films are made ready once, before the first measurement, so that their preparation is
    // not part of a figure.
    await page.evaluate('takeFilms()')
    // Calls a method of the page's `measurements` by name. `Name` limits this to methods that
    // exist, and the result has the type that the method promises.
    const measured = <Name extends keyof Measurements>(name: Name) =>
      page.evaluate<Awaited<ReturnType<Measurements[Name]>>>(`measurements.${name}()`)
    // Each measurement is awaited before the next starts; side by side they would slow each other
    // down.
    const late = await measured('late')
    const seeks = await measured('seeks')
    const importedSeeks = await measured('importedSeeks')
    const exporting = await measured('exporting')
    // Compared by processor time and not by the clock, because work spread over several threads
    // can end sooner and still cost more. Three turns of each export are run.
    const crossFades = await ratio(
      () => measured('crossFades'),
      () => measured('bareExport'),
      3,
      (run) => processorTime(page, run),
    )
    const soundDelay = await measured('soundDelay')
    // `late.share` is a fraction, so 0.03 is reported as 3 %.
    return [
      {
        name: 'export of 10 s with a filter, a subtitle and music, beside decoding and encoding',
        value: exporting,
        unit: '×',
        aim: 2,
      },
      {
        name: 'processor time of an export of 10 s with two cross-fades, beside the same',
        value: crossFades,
        unit: '×',
        aim: 2.5,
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
      {
        name: 'a seek in a clip imported 10 s ago, beside one with a key frame every 0.5 s',
        value: importedSeeks,
        unit: '×',
        aim: 1.5,
      },
      { name: 'between a flash and its beep in an export', value: soundDelay, unit: 'ms', aim: 20 },
    ]
  })
}
