/** What the media engine's work costs, and whether the page goes on smoothly meanwhile. */

import type { measure as measurePage } from '../bench_pages/media/main.ts'
import { onEnginePage } from './engine_page.ts'
import type { Measurement } from './measurement.ts'

/**
 * All the timing happens in the bench page, whose global `measure` is called by name. The values
 * come back as finished ratios and are only given names and aims here, so a change to what is
 * compared belongs in the bench page.
 */
export async function measure(): Promise<Measurement[]> {
  return onEnginePage('media', async (page) => {
    // The expression is a string, which the compiler can't check. Its type is taken from the
    // page's own `measure` instead, so a renamed field shows up here as a type error.
    const { transcoding, strip, frame, longestFrame } =
      await page.evaluate<Awaited<ReturnType<typeof measurePage>>>('measure()')
    return [
      {
        name: '10 s of 1080p film to a slot, beside bare decoding and encoding',
        value: transcoding.upright,
        unit: '×',
        aim: 1.4,
      },
      {
        name: 'the same of a film that is stored lying',
        value: transcoding.lying,
        unit: '×',
        aim: 1.4,
      },
      {
        name: '20 thumbnails of 3 minutes, beside decoding their key frames',
        value: strip.usual,
        unit: '×',
        aim: 2,
      },
      {
        name: 'the same with a key frame every 10 s, beside decoding all that is needed',
        value: strip.rare,
        unit: '×',
        aim: 1.3,
      },
      {
        name: 'frame while a slot and a strip are filled, beside one at rest',
        value: frame,
        unit: '×',
        aim: 1.1,
      },
      {
        name: 'the longest frame meanwhile, beside bare decoding and encoding',
        value: longestFrame,
        unit: '×',
        aim: 2,
      },
    ]
  })
}
