/** How smoothly a long feed scrolls, what it keeps, and what a finger that pulls it costs. */

import { join } from 'node:path'
import type { CDPSession, Page } from 'playwright'
import { onEnginePage } from './engine_page.ts'
import { countsOf, frameTime } from './frame_time.ts'
import { heapSize } from './heap_size.ts'
import type { Measurement } from './measurement.ts'

/**
 * The pull comes before the flight because it needs the list at its top. The most elements are
 * read after 15,000 px of scrolling.
 */
export function count(): Promise<Measurement[]> {
  return onListPage(async (page, hand) => {
    const changes = await changesOfPull(page, hand)
    await fly(hand, 15_000)
    const { mostElements } = await countsOf<{ mostElements: number }>(page)
    return [
      { name: 'while a finger pulls the list', value: changes, unit: 'changes', aim: 0 },
      { name: 'the most elements of a feed', value: mostElements, unit: 'elements', aim: 300 },
    ]
  })
}

export function measure(): Promise<Measurement[]> {
  return onListPage(async (page, hand) => {
    const atRest = await frameTime(page, () => page.waitForTimeout(2000))
    // Scrolls 50,000 px before the first look at the heap, so that what the feed loads at its
    // start belongs to the baseline and not to the growth.
    await fly(hand, 50_000)
    const heapBefore = await heapSize(hand)
    const flying = await frameTime(page, () => fly(hand, 15_000))
    await page.locator('#list > div').evaluate(async (list) => {
      // As far as a finger gets in an hour.
      while (list.scrollTop < list.scrollHeight - list.clientHeight - 1) {
        // Goes 2000 px at a time and waits for a frame after each step, so that the list can draw
        // and lengthen. The loop reads the height anew each time, and the 1 px of slack lets it
        // end where the scroll position is a fraction.
        list.scrollBy(0, 2000)
        await new Promise(requestAnimationFrame)
      }
    })
    const heap = await heapSize(hand)
    return [
      {
        name: 'frame of a feed that flies past, beside one at rest',
        value: flying / atRest,
        unit: '×',
        aim: 1.1,
      },
      {
        name: 'memory after 5,000 ads, beside that after the first 400',
        value: heap / heapBefore,
        unit: '×',
        aim: 1.2,
      },
    ]
  })
}

const onListPage = (run: (page: Page, hand: CDPSession) => Promise<Measurement[]>) =>
  onEnginePage(
    'lists',
    async (page) => {
      await page.locator('figure').first().waitFor()
      return run(page, await page.context().newCDPSession(page))
    },
    { publicDir: join(import.meta.dirname, '../../assets/sample') },
  )

/**
 * Counts only what changes between the touch and the last move. The release comes after the second
 * reading, so the work it sets off is left out.
 */
async function changesOfPull(page: Page, hand: CDPSession): Promise<number> {
  // Without `y` the list of touch points is empty, as the protocol demands for `touchEnd`.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
    hand.send('Input.dispatchTouchEvent', { type, touchPoints: y ? [{ x: 200, y }] : [] })
  const before = await countsOf<{ changes: number }>(page)
  await touch('touchStart', 200)
  // 61 moves of 5 px take the finger 300 px down, from 200 to 500.
  for (let y = 200; y <= 500; y += 5) await touch('touchMove', y)
  const after = await countsOf<{ changes: number }>(page)
  // The aim is zero changes, which a pull that never took hold would also reach. The armed state
  // proves that the list did follow the finger.
  if (!(await page.locator('[data-state="armed"]').count())) throw new Error('nothing was pulled')
  await touch('touchEnd')
  return after.changes - before.changes
}

/**
 * A negative distance scrolls down the list; 15,000 px at this speed take 3 seconds.
 */
const fly = (hand: CDPSession, distance: number) =>
  hand.send('Input.synthesizeScrollGesture', {
    x: 200,
    y: 600,
    yDistance: -distance,
    speed: 5000,
  })
