/** Draws the app's screen as the user sees it, films and canvases included. */

import { snapdom } from '@zumer/snapdom'
import { appFonts } from '#host/page/screen_preview/app_fonts.ts'
import { scrolledCopies } from '#host/page/screen_preview/scrolled_copies.ts'
import { standIns } from '#host/page/screen_preview/stand_ins.ts'
import { withTimeout } from '#toolkit/with_timeout.ts'

const { decode } = HTMLImageElement.prototype
// In a tab that was never in front, browsers do not finish `decode`, and the drawing would wait for
// it. Pictures that are decoded late do not matter there.
HTMLImageElement.prototype.decode = function () {
  return document.hidden ? whenLoaded(this) : decode.call(this)
}

async function whenLoaded(image: HTMLImageElement): Promise<void> {
  if (image.complete) return
  await new Promise((resolve, reject) => {
    image.addEventListener('load', resolve, { once: true })
    image.addEventListener('error', reject, { once: true })
  })
}

/** The time-out for a drawing in milliseconds, since later calls wait for it. */
const longestDrawing = 15_000

/**
 * Left out of the picture, where elements snap to nothing but the points of `scrolledCopies`. One
 * object for all drawings: with another one, the library would read all styles again.
 */
const scrollStyles = /^scroll-/

/** `density` is the number of the picture's pixels for each pixel of the app, in each direction. */
export const drawScreen = (screen: HTMLElement, density: number): Promise<HTMLCanvasElement> =>
  withTimeout(draw(screen, density), longestDrawing)

const draw = async (screen: HTMLElement, dpr: number) =>
  snapdom.toCanvas(screen, {
    dpr,
    // Draws in steps, so that the app can react meanwhile.
    fast: false,
    backgroundColor: '#fff',
    localFonts: await appFonts(),
    excludeStyleProps: scrollStyles,
    plugins: [standIns, scrolledCopies],
  })

export async function encodeCanvas(
  canvas: HTMLCanvasElement,
  type: 'image/png' | 'image/jpeg',
): Promise<Uint8Array> {
  const blob = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, type, 0.7))
  if (!blob) throw new Error('the screen cannot be encoded')
  return new Uint8Array(await blob.arrayBuffer())
}
