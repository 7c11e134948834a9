/** Draws the app's screen as the user sees it, films and canvases included. */

import { snapdom } from '@zumer/snapdom'
import { appFonts } from '#host/page/screen_preview/app_fonts.ts'
import { standIns } from '#host/page/screen_preview/stand_ins.ts'
import { withTimeout } from '#toolkit/with_timeout.ts'

const { decode } = HTMLImageElement.prototype
// In a tab that was never in front, browsers keep `decode` waiting, and the drawing with it. Nobody
// sees there that a picture is decoded late.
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

/** In milliseconds. What is asked next waits for the drawing. */
const longestDrawing = 15_000

/** `density` is how many pixels of the picture each pixel of the app has, each way. */
export const drawScreen = (screen: HTMLElement, density: number): Promise<HTMLCanvasElement> =>
  withTimeout(draw(screen, density), longestDrawing)

const draw = async (screen: HTMLElement, dpr: number) =>
  snapdom.toCanvas(screen, {
    dpr,
    // In steps, so that the app goes on meanwhile.
    fast: false,
    backgroundColor: '#fff',
    localFonts: await appFonts(),
    plugins: [standIns],
  })

export async function encodeCanvas(
  canvas: HTMLCanvasElement,
  type: 'image/png' | 'image/jpeg',
): Promise<Uint8Array> {
  const blob = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, type, 0.7))
  if (!blob) throw new Error('the screen cannot be encoded')
  return new Uint8Array(await blob.arrayBuffer())
}
