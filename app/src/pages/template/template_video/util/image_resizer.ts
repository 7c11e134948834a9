/** Reduces photos before they are sent. */

import { files } from '#platform/files.ts'
import type { Size } from '#proto/size.ts'

/** The limits for the longer and the shorter side, in pixels. */
const maxSideLen = 2000
const shortSideLen = 600

/** Returns the bytes of the file if it is small enough, else of a smaller, upright JPEG. */
export async function resizeImage(path: string): Promise<Uint8Array> {
  const bytes = await files.read(path)
  // Applies the rotation that the camera has stored.
  const picture = await createImageBitmap(new Blob([new Uint8Array(bytes)]))
  try {
    const size = smallerSize(picture)
    if (!size) return bytes
    const context = new OffscreenCanvas(size.width, size.height).getContext('2d')
    if (!context) throw new Error('there is no canvas to make a photo smaller')
    context.imageSmoothingEnabled = false
    context.drawImage(picture, 0, 0, size.width, size.height)
    const photo = await context.canvas.convertToBlob({ type: 'image/jpeg', quality: 0.7 })
    return new Uint8Array(await photo.arrayBuffer())
  } finally {
    picture.close()
  }
}

/** Undefined if the photo is small enough. */
export function smallerSize({ width, height }: Size): Size | undefined {
  const short = Math.min(width, height)
  const long = Math.max(width, height)
  if (short <= shortSideLen && long <= maxSideLen) return undefined
  const newLong = Math.min(Math.trunc((shortSideLen * long) / short), maxSideLen)
  const newShort = Math.min(short, shortSideLen)
  return width > height
    ? { width: newLong, height: newShort }
    : { width: newShort, height: newLong }
}
