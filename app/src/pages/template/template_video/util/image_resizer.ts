/** Makes photos small enough to be sent. */

import { files } from '#platform/files.ts'
import type { Size } from '#proto/size.ts'

interface ResizeOptions {
  readonly imageLoader?: (path: string) => Promise<Uint8Array>
  /** The most that the longer side may have, and the shorter one. */
  readonly maxSideLen?: number
  readonly shortSideLen?: number
  /** Of the new JPEG, in percent. */
  readonly quality?: number
}

/** Gives the file as it is where it is small enough, else an upright JPEG. */
export async function resizeImage(
  path: string,
  {
    imageLoader = files.read,
    maxSideLen = 2000,
    shortSideLen = 600,
    quality = 70,
  }: ResizeOptions = {},
): Promise<Uint8Array> {
  const bytes = await imageLoader(path)
  // Turns the picture as its camera says.
  const picture = await createImageBitmap(new Blob([new Uint8Array(bytes)]))
  try {
    const size = smallerSize(picture, maxSideLen, shortSideLen)
    if (!size) return bytes
    const context = new OffscreenCanvas(size.width, size.height).getContext('2d')
    if (!context) throw new Error('there is no canvas to make a photo smaller')
    context.imageSmoothingEnabled = false
    context.drawImage(picture, 0, 0, size.width, size.height)
    const photo = await context.canvas.convertToBlob({
      type: 'image/jpeg',
      quality: quality / 100,
    })
    return new Uint8Array(await photo.arrayBuffer())
  } finally {
    picture.close()
  }
}

/** Undefined where the photo may stay as it is. */
export function smallerSize(
  { width, height }: Size,
  maxSideLen: number,
  shortSideLen: number,
): Size | undefined {
  const short = Math.min(width, height)
  const long = Math.max(width, height)
  if (short <= shortSideLen && long <= maxSideLen) return undefined
  const newLong = Math.min(Math.trunc((shortSideLen * long) / short), maxSideLen)
  const newShort = Math.min(short, shortSideLen)
  return width > height
    ? { width: newLong, height: newShort }
    : { width: newShort, height: newLong }
}
