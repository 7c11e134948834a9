/** Replaces elements whose picture the drawing library cannot get itself. */

import type { SnapdomPlugin } from '@zumer/snapdom'
import { lastFrame } from '#toolkit/last_frame.ts'

export const standIns: SnapdomPlugin = {
  name: 'stand-ins',
  pure: true,
  async resolveNode(element, { dpr = devicePixelRatio }) {
    if (element instanceof HTMLImageElement) return endedAnimation(element)
    if (element instanceof HTMLCanvasElement) return film(element, dpr)
    if (element instanceof HTMLIFrameElement) return webPage(element)
    return undefined
  },
}

interface End {
  readonly address: string
  /** The last frame as a data URL; null for other pictures than GIFs, and for broken ones. */
  readonly still: Promise<string | null>
}

const ends = new WeakMap<HTMLImageElement, End>()

/**
 * The last frame of a GIF. The library would draw the first one, which is empty in the app's icons.
 */
async function endedAnimation(image: HTMLImageElement): Promise<Node | undefined> {
  if (!/^blob:|\.gif$/.test(image.src)) return undefined
  const known = ends.get(image)
  const end = known?.address === image.src ? known : { address: image.src, still: endOf(image.src) }
  ends.set(image, end)
  const still = await end.still
  if (still === null) return undefined
  const copy = image.cloneNode() as HTMLImageElement
  copy.src = still
  return copy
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

/**
 * A copy of a canvas that a worker draws, such as a film. The library asks each canvas for its
 * context, which these do not have in the page.
 */
function film(canvas: HTMLCanvasElement, density: number): Node | undefined {
  if (hasContext(canvas)) return undefined
  const still = document.createElement('canvas')
  // No larger than it is shown, since it is encoded for each picture of the screen.
  still.width = Math.ceil(canvas.clientWidth * density)
  still.height = Math.ceil(canvas.clientHeight * density)
  if (!still.width || !still.height) return undefined
  still.getContext('2d')?.drawImage(canvas, 0, 0, still.width, still.height)
  const image = new Image()
  image.src = still.toDataURL()
  image.style.width = `${canvas.clientWidth}px`
  image.style.height = `${canvas.clientHeight}px`
  return image
}

function hasContext(canvas: HTMLCanvasElement): boolean {
  try {
    canvas.getContext('2d')
    return true
  } catch {
    return false
  }
}

/** A note in place of a web page, since browsers do not give out the pixels of another site. */
function webPage(frame: HTMLIFrameElement): Node | undefined {
  if (frame.contentDocument) return undefined
  const place = document.createElement('div')
  place.textContent = '这里是网页，画面无法截取'
  place.style.cssText =
    'display: flex; align-items: center; justify-content: center; background: #eee; color: #666; font-size: 14px'
  return place
}
