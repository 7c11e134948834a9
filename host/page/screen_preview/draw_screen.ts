/** Draws the app's screen as the user sees it, films and canvases included. */

import { type SnapdomPlugin, snapdom } from '@zumer/snapdom'
import { lastFrame } from '#toolkit/last_frame.ts'
import { withTimeout } from '#toolkit/with_timeout.ts'

interface End {
  readonly address: string
  /** Null for what is no GIF, and for one that the browser cannot decode. */
  readonly still: Promise<string | null>
}

const ends = new WeakMap<HTMLImageElement, End>()

/** A drawn GIF stands at its first frame, which in the app's icons is empty: they stay as they end. */
const endedAnimations: SnapdomPlugin = {
  name: 'ended-animations',
  pure: true,
  async resolveNode(image) {
    if (!(image instanceof HTMLImageElement) || !/^blob:|\.gif$/.test(image.src)) return undefined
    const known = ends.get(image)
    const end =
      known?.address === image.src ? known : { address: image.src, still: endOf(image.src) }
    ends.set(image, end)
    const still = await end.still
    if (still === null) return undefined
    const copy = image.cloneNode() as HTMLImageElement
    copy.src = still
    return copy
  },
}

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
export function drawScreen(screen: HTMLElement, density: number): Promise<HTMLCanvasElement> {
  const drawing = snapdom.toCanvas(screen, {
    dpr: density,
    backgroundColor: '#fff',
    plugins: [endedAnimations],
  })
  return withTimeout(drawing, longestDrawing)
}

export async function encodeCanvas(
  canvas: HTMLCanvasElement,
  type: 'image/png' | 'image/jpeg',
): Promise<Uint8Array> {
  const blob = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, type, 0.7))
  if (!blob) throw new Error('the screen cannot be encoded')
  return new Uint8Array(await blob.arrayBuffer())
}

async function endOf(address: string): Promise<string | null> {
  try {
    const picture = await (await fetch(address)).blob()
    return picture.type === 'image/gif' ? await dataAddress(await lastFrame(picture)) : null
  } catch {
    return null
  }
}

const dataAddress = (picture: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(String(reader.result))
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(picture)
  })
