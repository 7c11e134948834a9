/** A live lesson with a busy room, which goes on for an hour. */

import { setTimeout as wait } from 'node:timers/promises'
import type { CDPSession, Page } from 'playwright'
import { logIn } from '../../e2e/log_in.ts'
import { deskSize, type RunningSystem, startSystem } from '../../e2e/system.ts'
import { frameTime } from './frame_time.ts'
import { heapSize } from './heap_size.ts'
import type { Measurement } from './measurement.ts'

/** The lesson that is always on. */
const lesson = 3001
/**
 * At one comment every 10 ms, 2000 of them take about 20 seconds to send, or 100 a second.
 */
const commentCount = 2000
/** Milliseconds from one comment to the next. */
const pause = 10
/** Times; browsers play no faster. */
const speed = 16
/**
 * Lesson time, not waiting time: `play` divides it by `speed`, so three minutes take 11.25 s and
 * the other 57 take 213.75 s.
 */
const minute = 60_000

/**
 * The steps share one page and build on each other: the frame time at rest is the divisor of both
 * later frame times, the scrolling needs the comments that `say` has sent, and the heap is read
 * only once they are all in the room, so that their arrival does not count as growth.
 */
export async function measure(): Promise<Measurement[]> {
  const system = await startSystem()
  try {
    const page = await system.openPage(system.url, deskSize)
    const devTools = await page.context().newCDPSession(page)
    await openLesson(page)

    const atRest = await frameTime(page, () => page.waitForTimeout(2000))
    const arriving = await frameTime(page, () => say(system))
    // Each comment begins with its number and a space, so the anchored pattern finds number 2000
    // and not one that merely contains these digits.
    const newest = page.getByText(new RegExp(`^${commentCount} `))
    await newest.waitFor()
    // The comment animates into its place.
    await page.waitForTimeout(500)
    // Being in the document is not enough. The topmost element 20 px from the comment's left edge
    // and 4 px above its bottom must belong to the comment; if something covers that point, or it
    // lies outside the window, the comment counts as out of view.
    const isSeen = await newest.evaluate((comment) => {
      const { left, bottom } = comment.getBoundingClientRect()
      return comment.contains(document.elementFromPoint(left + 20, bottom - 4))
    })
    const scrolling = await frameTime(page, () => scrollUp(page, devTools))
    await play(page, 3 * minute)
    const heapBefore = await heapSize(devTools)
    await play(page, 57 * minute)
    const heap = await heapSize(devTools)
    return [
      {
        name: 'frame while 100 comments a second come, beside one at rest',
        value: arriving / atRest,
        unit: '×',
        aim: 1.1,
      },
      {
        name: `newest comments out of view after ${commentCount}`,
        value: isSeen ? 0 : 1,
        unit: 'comments',
        aim: 0,
      },
      {
        name: `frame while ${commentCount} comments scroll, beside one at rest`,
        value: scrolling / atRest,
        unit: '×',
        aim: 1.1,
      },
      {
        name: 'memory after an hour of a lesson, beside that after three minutes',
        value: heap / heapBefore,
        unit: '×',
        aim: 1.2,
      },
    ]
  } finally {
    await system.stop()
  }
}

async function openLesson(page: Page): Promise<void> {
  // The page's films are never in its document.
  await page.addInitScript(`
    const create = document.createElement.bind(document)
    window.films = []
    document.createElement = (name) => {
      const element = create(name)
      if (name === 'video') films.push(new WeakRef(element))
      return element
    }
    window.counts = { frames: 0 }
    const count = () => { counts.frames++; requestAnimationFrame(count) }
    count()
  `)
  // An init script runs only in documents that load after it was added, and this page was already
  // open. Without the reload, `films` and `counts` would not exist.
  await page.reload()
  const app = page.locator('#app')
  await app.getByRole('button', { name: '同意', exact: true }).click()
  await logIn(page)
  const address = page.getByRole('region', { name: '手机控制' }).getByRole('textbox')
  await address.fill(`plumo://dock/college/liveDetail?lessonId=${lesson}`)
  await address.press('Enter')
  await app.getByRole('tab', { name: '互动留言' }).click()
  await app.getByRole('textbox', { name: '我要发言' }).waitFor()
  await app.getByRole('button', { name: '暂停' }).waitFor()
}

/** Plays so many milliseconds of the lesson. */
async function play(page: Page, milliseconds: number): Promise<void> {
  // Films are held by `WeakRef`, so that the list does not itself keep them in the memory being
  // measured. One that has been collected gives undefined, and the assignment then goes to a
  // throwaway object.
  const setSpeed = (speed: number) =>
    page.evaluate(
      `for (const film of films) Object.assign(film.deref() ?? {}, { playbackRate: ${speed} })`,
    )
  await setSpeed(speed)
  await page.waitForTimeout(milliseconds / speed)
  await setSpeed(1)
}

async function say(system: RunningSystem): Promise<void> {
  const start = performance.now()
  for (let number = 1; number <= commentCount; number++) {
    // Each comment is due at a fixed time after the start, number 300 at 3000 ms. A slow reply
    // therefore doesn't push back the later ones: they follow with hardly a wait until the
    // schedule is met again.
    await wait(start + number * pause - performance.now())
    const content = `${number} ${'好'.repeat(number % 60)}`
    await fetch(`${system.serverUrl}live/${lesson}`, {
      method: 'POST',
      body: JSON.stringify({ action: 'say', content }),
    })
  }
}

async function scrollUp(page: Page, devTools: CDPSession): Promise<void> {
  // A positive distance scrolls up, towards older comments: 20,000 px at 5000 px a second take 4
  // seconds.
  const { x, y, width, height } = (await page
    .getByRole('tabpanel', { name: '互动留言' })
    .boundingBox()) ?? { x: 0, y: 0, width: 0, height: 0 }
  await devTools.send('Input.synthesizeScrollGesture', {
    x: x + width / 2,
    y: y + height / 3,
    yDistance: 20_000,
    speed: 5000,
  })
}
