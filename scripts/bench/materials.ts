/** How smoothly the table of materials scrolls down and sideways, and how much of it exists. */

import type { CDPSession, Page } from 'playwright'
import { onEnginePage } from './engine_page.ts'
import { countsOf, frameTime } from './frame_time.ts'
import type { Measurement } from './measurement.ts'

export function count(): Promise<Measurement[]> {
  return onTablePage(async (page, hand) => {
    await fly(hand, 15_000)
    const { mostElements: value } = await countsOf<{ mostElements: number }>(page)
    return [{ name: 'the most elements of 1,000 materials', value, unit: 'elements', aim: 1500 }]
  })
}

/**
 * One table serves for all three frame times: at rest, flying down, then sideways from wherever
 * the flight ended.
 */
export function measure(): Promise<Measurement[]> {
  return onTablePage(async (page, hand) => {
    const atRest = await frameTime(page, () => page.waitForTimeout(2000))
    // This first flight is not timed. It takes the table well away from its top before the
    // measured one begins.
    await fly(hand, 20_000)
    const down = await frameTime(page, () => fly(hand, 15_000))
    // The two flights cover 35,000 px. If the gestures had no effect, the frames would look as
    // smooth as at rest, so the last row in the document must have reached index 350 for the
    // figures to count.
    const lastRow = await page.locator('[data-index]').last().getAttribute('data-index')
    if (Number(lastRow) < 350) throw new Error('the table has not scrolled')
    const sideways = await frameTime(page, async () => {
      // Three trips to the right and back, each way 250 px at 600 px a second, so about 2.5
      // seconds of movement in all.
      for (const way of [-250, 250, -250, 250, -250, 250]) {
        await hand.send('Input.synthesizeScrollGesture', { ...middle, xDistance: way, speed: 600 })
      }
    })
    return [
      {
        name: 'frame of 1,000 materials that fly past, beside one at rest',
        value: down / atRest,
        unit: '×',
        aim: 1.1,
      },
      { name: 'frame while their indicators go by', value: sideways / atRest, unit: '×', aim: 1.1 },
    ]
  })
}

const onTablePage = (run: (page: Page, hand: CDPSession) => Promise<Measurement[]>) =>
  onEnginePage('materials', async (page) => {
    await page.getByText('转化成本').first().waitFor()
    return run(page, await page.context().newCDPSession(page))
  })

const middle = { x: 300, y: 600 }

const fly = (hand: CDPSession, distance: number) =>
  hand.send('Input.synthesizeScrollGesture', { ...middle, yDistance: -distance, speed: 5000 })
