/** Whether the editor's timeline keeps up with the fingers on it. */

import type { CDPSession, Page } from 'playwright'
import { onEnginePage } from './engine_page.ts'
import type { Measurement } from './measurement.ts'

export function count(): Promise<Measurement[]> {
  // The order matters: the scroll and the trim are counted at the zoom the page starts with, and
  // only then does the pinch bring more time onto the screen.
  return onTimeline(async (page, hand) => {
    // Away from the first clip, which has no way back.
    await hand.scroll()
    const scroll = await hand.scroll()
    const trim = await hand.trim()
    await hand.pinch(180, 20)
    // With nothing done in between, the differences say nothing; only `mostElements` is of use
    // here, as it is read as it stands after the pinch.
    const { mostElements } = await costOf(page, async () => {})
    return [
      {
        name: 'rendered and measured while a finger scrolls or trims',
        value: scroll.renders + scroll.measurements + trim.renders + trim.measurements,
        unit: 'times',
        aim: 0,
      },
      {
        name: 'the most elements of the timeline',
        value: scroll.mostElements,
        unit: 'elements',
        aim: 200,
      },
      {
        name: 'the same with a minute on the screen',
        value: mostElements,
        unit: 'elements',
        aim: 500,
      },
    ]
  })
}

export function measure(): Promise<Measurement[]> {
  return onTimeline(async (page, hand) => {
    // One second without a finger gives the frame time that the gestures are divided by, so the
    // result depends less on the speed of the computer.
    const atRest = await costOf(page, () => page.waitForTimeout(1000))
    // Away from the first clip, which has no way back.
    await hand.scroll()
    // The awaits run from top to bottom, so the gestures never overlap, and zooming in takes back
    // the finger distance that zooming out has left.
    const costs = {
      scrolls: await hand.scroll(),
      trims: await hand.trim(),
      'zooms out': await hand.pinch(180, 20),
      'zooms in': await hand.pinch(20, 180),
    }
    // With 16 ms at rest and 20 ms during a gesture, the value is 1.25, which misses the aim of
    // 1.1.
    return Object.entries(costs).map(([what, { frame }]) => ({
      name: `frame of a 10-minute timeline while a finger ${what}, beside one at rest`,
      value: frame / atRest.frame,
      unit: '×',
      aim: 1.1,
    }))
  })
}

const onTimeline = (run: (page: Page, hand: Hand) => Promise<Measurement[]>) =>
  onEnginePage('timeline', async (page) => {
    await page.waitForFunction('window.isReady')
    return run(page, new Hand(page, await page.context().newCDPSession(page)))
  })

interface Counts {
  readonly renders: number
  readonly measurements: number
  readonly frames: number
  readonly mostElements: number
  readonly time: number
}

/**
 * The page's counters keep running, so a cost is the difference of two readings: 60 frames in
 * 1,200 ms give a `frame` of 20. `mostElements` is no sum and is taken from the second reading
 * alone.
 */
async function costOf(page: Page, act: () => Promise<unknown>) {
  // A string, because `counts` is a global of the page and not of this module. The parentheses
  // make it an object instead of a block.
  const read = () => page.evaluate<Counts>('({ ...counts, time: performance.now() })')
  const before = await read()
  await act()
  const after = await read()
  return {
    frame: (after.time - before.time) / (after.frames - before.frames),
    renders: after.renders - before.renders,
    measurements: after.measurements - before.measurements,
    mostElements: after.mostElements,
  }
}

type Fingers = readonly (readonly [x: number, y: number])[]

/** On the row of clips. Each movement takes a second, with a step in each frame. */
class Hand {
  constructor(
    private readonly page: Page,
    private readonly session: CDPSession,
  ) {}

  scroll() {
    return this.move((part) => [[350 - 300 * part, rowOfClips]])
  }

  /**
   * The fingers lie `from` pixels to either side of x = 195 and end `to` pixels away. From 180 to
   * 20 they move from 15 and 375 to 175 and 215.
   */
  pinch(from: number, to: number) {
    return this.move((part) => {
      const reach = from + (to - from) * part
      return [-reach, reach].map((x) => [195 + x, rowOfClips])
    })
  }

  /**
   * The click selects a clip, which brings up the handle at its right end. The finger starts 9
   * pixels inside the handle's box and pulls it 40 pixels to the left.
   */
  async trim() {
    // Later than a finger that has only just been lifted.
    await this.page.waitForTimeout(200)
    await this.page.mouse.click(210, rowOfClips)
    const edge = await this.page.getByRole('button', { name: '右端' }).boundingBox()
    if (!edge) throw new Error('no clip is selected')
    return this.move((part) => [[edge.x + 9 - 40 * part, rowOfClips]])
  }

  /**
   * `fingersAt` gets the part of the way that is done, from 0 to 1. Touching down and lifting stay
   * outside `costOf`, so only the 60 moves are counted.
   */
  private async move(fingersAt: (part: number) => Fingers) {
    const steps = 60
    await this.touch('touchStart', fingersAt(0))
    const cost = await costOf(this.page, async () => {
      for (let step = 1; step <= steps; step++) {
        await this.touch('touchMove', fingersAt(step / steps))
        // Playwright awaits the promise, so the next move is sent only after a frame has begun.
        await this.page.evaluate('new Promise(requestAnimationFrame)')
      }
    })
    // From a finger that rests, the timeline does not glide on.
    await this.page.waitForTimeout(500)
    await this.touch('touchEnd', [])
    return cost
  }

  /**
   * A finger's place in the list is its id, so the order must stay the same during a gesture for
   * the browser to follow each finger. The end of a touch takes an empty list.
   */
  private touch(type: 'touchStart' | 'touchMove' | 'touchEnd', fingers: Fingers) {
    const touchPoints = fingers.map(([x, y], id) => ({ x, y, id }))
    return this.session.send('Input.dispatchTouchEvent', { type, touchPoints })
  }
}

const rowOfClips = 445
