/** What 200 swipes through the full-screen player cost. */

import { join } from 'node:path'
import type { CDPSession, Page } from 'playwright'
import { onEnginePage } from './engine_page.ts'
import { countsOf, frameTime } from './frame_time.ts'
import { heapSize } from './heap_size.ts'
import type { Measurement } from './measurement.ts'

/**
 * Ten swipes, then the highest number of players the page has noted. It is a count and not a time,
 * so a slow machine doesn't change it.
 */
export function count(): Promise<Measurement[]> {
  return onPlayerPage(async (page, hand) => {
    await swipe(page, hand, 10)
    const { mostPlayers } = await countsOf<Counts>(page)
    return [{ name: 'the most films open in a feed', value: mostPlayers, unit: 'films', aim: 3 }]
  })
}

export function measure(): Promise<Measurement[]> {
  return onPlayerPage(async (page, hand) => {
    const atRest = await frameTime(page, () => page.waitForTimeout(2000))
    // The first 50 swipes let the memory settle before the baseline is read; the 150 timed ones
    // bring the total to 200. A player that is not let go would show as growth between the two
    // readings.
    await swipe(page, hand, 50)
    const heapBefore = await heapSize(hand)
    const swiping = await frameTime(page, () => swipe(page, hand, 150))
    const heap = await heapSize(hand)
    const { restsWithoutPicture } = await countsOf<Counts>(page)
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

const onPlayerPage = <Result>(
  run: (page: Page, hand: CDPSession) => Promise<Result>,
): Promise<Result> =>
  onEnginePage(
    'player',
    async (page) => {
      // The first canvas shows that the player stands; a touch before that would meet an empty
      // page.
      await page.locator('canvas').first().waitFor()
      return run(page, await page.context().newCDPSession(page))
    },
    { publicDir: join(import.meta.dirname, '../../assets/sample/clips') },
  )

/**
 * The part of the page's `counts` that is read here. `rests` must go up by one or more after each
 * swipe, or `swipe` waits in vain.
 */
interface Counts {
  readonly mostPlayers: number
  readonly rests: number
  readonly restsWithoutPicture: number
}

/** Each as soon as the one before has come to rest. */
async function swipe(page: Page, hand: CDPSession, times: number): Promise<void> {
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
    hand.send('Input.dispatchTouchEvent', { type, touchPoints: y ? [{ x: 200, y }] : [] })
  for (let time = 0; time < times; time++) {
    // Read before the finger goes down. If it were read after the release, a film that had already
    // come to rest would be in the number, and the wait below would look for one more that never
    // comes.
    const { rests } = await countsOf<Counts>(page)
    await touch('touchStart', 700)
    // Seven moves of 60 px, from 660 to 300. With the touch at 700 the finger travels 400 px
    // upwards, which brings on the next film.
    for (let y = 660; y >= 300; y -= 60) await touch('touchMove', y)
    await touch('touchEnd')
    await page.waitForFunction(`counts.rests > ${rests}`)
  }
}
