/** How the picker copes with an album of 10,000 photos, and with those of a good camera. */

import { copyFileSync, linkSync, mkdirSync, readdirSync } from 'node:fs'
import { join } from 'node:path'
import type { CDPSession, Page } from 'playwright'
import sharp from 'sharp'
import { onEnginePage } from './engine_page.ts'
import { countsOf, frameTime } from './frame_time.ts'
import type { Measurement } from './measurement.ts'

const photoCount = 10_000
const samples = join(import.meta.dirname, '../../assets/sample/album')

/**
 * Each album gets a bench page of its own, one after the other, so the two sets of photos never
 * compete for the processor.
 */
export async function measure(): Promise<Measurement[]> {
  return [
    ...(await onEnginePage('picker', measureManyPhotos, { fillAlbum: takeManyPhotos })),
    ...(await onEnginePage('picker', measureLargePhotos, { fillAlbum: takeLargePhotos })),
  ]
}

async function measureManyPhotos(page: Page): Promise<Measurement[]> {
  const hand = await page.context().newCDPSession(page)
  await openingTime(page) // The phone looks at each photo when it first sees it.
  await page.reload()
  const opening = await openingTime(page)

  // The fling below covers 43,000 px, so the list must have its full length before anything is
  // timed; otherwise the gesture could run into the end.
  await page.waitForFunction(`${scroller}.scrollHeight > 400_000`)
  const atRest = await frameTime(page, () => page.waitForTimeout(2000))
  const before = await countsOf<{ pictures: number }>(page)
  const flying = await frameTime(page, () => fling(hand))
  // The pictures still missing where the fling stops are waited for, so that they are part of the
  // count as well. Only the difference from `before` is reported, as opening the picker has
  // already made some.
  await page.waitForFunction(allInViewAreThere)
  const { pictures } = await countsOf<{ pictures: number }>(page)
  return [
    {
      name: 'opening the picker on 10,000 photos, until the first can be seen',
      value: opening,
      unit: 'ms',
      aim: 500,
    },
    {
      name: 'frame while 1,000 of them fly past, beside one at rest',
      value: flying / atRest,
      unit: '×',
      aim: 1.1,
    },
    {
      name: 'pictures made of those meanwhile',
      value: pictures - before.pictures,
      unit: 'pictures',
      aim: 300,
    },
    {
      name: 'a screen of photos never seen before, beside createImageBitmap alone',
      value: await costOfNewPhotos(page),
      unit: '×',
      aim: 2,
    },
  ]
}

async function measureLargePhotos(page: Page): Promise<Measurement[]> {
  await openingTime(page)
  const value = await costOfNewPhotos(page)
  return [{ name: 'the same of 12-megapixel photos', value, unit: '×', aim: 1.5 }]
}

/**
 * The comparison with `createImageBitmap` is made in the page, which returns the finished ratio.
 */
const costOfNewPhotos = (page: Page) => page.evaluate<number>('costOfNewPhotos()')

/** As a camera takes them: with grain, and so of several megabytes. */
async function takeLargePhotos(album: string): Promise<void> {
  mkdirSync(album, { recursive: true })
  const photo = join(samples, 'IMG_20260611_093027.jpg')
  const size = { width: 4032, height: 3024 }
  const noise = { type: 'gaussian', mean: 128, sigma: 12 } as const
  // 4032 × 3024 is about 12.2 million pixels. Noise around the middle grey of 128 makes the
  // overlay lighten and darken in equal measure, so the photo gains grain but keeps its
  // brightness.
  const grain = await sharp({ create: { ...size, channels: 3, background: 'grey', noise } })
    .png()
    .toBuffer()
  const first = join(album, 'IMG_0.jpg')
  await sharp(photo)
    .resize(size)
    .composite([{ input: grain, blend: 'overlay' }])
    .jpeg({ quality: 90 })
    .toFile(first)
  // The costly photo is made once; 299 hard links bring the album to 300 names for the same file.
  for (let index = 1; index < 300; index++) linkSync(first, join(album, `IMG_${index}.jpg`))
}

/** One photo under many names takes hardly any space. */
function takeManyPhotos(album: string): void {
  const photos = readdirSync(samples).filter((name) => name.endsWith('.jpg'))
  mkdirSync(album, { recursive: true })
  // The first round copies each sample, and later names link to those copies. With 8 samples,
  // number 17 would link to `IMG_1.jpg`. The links point into the album and not to the samples
  // because a hard link can't cross file systems.
  for (let index = 0; index < photoCount; index++) {
    const photo = photos[index % photos.length] ?? ''
    const place = join(album, `IMG_${index}.jpg`)
    if (index < photos.length) copyFileSync(join(samples, photo), place)
    else linkSync(join(album, `IMG_${index % photos.length}.jpg`), place)
  }
}

const scroller = `document.querySelector('[role="tabpanel"]')`

/**
 * Looks only at pictures that reach into the strip between 200 and 844 px. Those the list keeps
 * ready above or below it may still lack a source.
 */
const allInViewAreThere = `[...document.querySelectorAll('[data-index] [aria-pressed] img')]
  .filter((picture) => {
    const { top, bottom } = picture.getBoundingClientRect()
    return bottom > 200 && top < 844
  })
  .every(({ src }) => src)`

/**
 * The clock starts just before `openPicker` and is read in the first frame that finds a picture
 * with a source, so the time is exact to about one frame. The function may not exist yet after a
 * reload, hence the wait.
 */
async function openingTime(page: Page): Promise<number> {
  await page.waitForFunction('window.openPicker')
  const time = await page.evaluate(`new Promise((resolve) => {
    const start = performance.now()
    openPicker()
    const look = () => {
      if (document.querySelector('[data-index] [aria-pressed] img[src]')) resolve(performance.now() - start)
      else requestAnimationFrame(look)
    }
    look()
  })`)
  return Number(time)
}

/**
 * Down the album for about 5.4 seconds.
 */
const fling = (hand: CDPSession) =>
  hand.send('Input.synthesizeScrollGesture', { x: 200, y: 600, yDistance: -43_000, speed: 8000 })
