/** A small photograph, on which filters and effects are shown. */

import { fileURLToPath } from 'node:url'
import sharp from 'sharp'
import type { Size } from '#proto/size.ts'

/** Red, green and blue, each from 0 to 1. */
export type Colour = [red: number, green: number, blue: number]

/**
 * photographAt writes the same 144 out for both axes, so a new size has to be changed there too.
 */
export const icon = { width: 144, height: 144 }

/**
 * Loaded once, while the module is imported; an unreadable photo makes the import fail. Without
 * alpha, each pixel takes the three bytes that photographAt counts on.
 */
const photograph = await sharp(
  fileURLToPath(new URL('../../assets/sample/album/IMG_20260620_111948.jpg', import.meta.url)),
)
  .resize({ ...icon, fit: 'cover' })
  .removeAlpha()
  .raw()
  .toBuffer()

/** Both go from 0 to 1; outside, the edge goes on. */
export function photographAt(x: number, y: number): Colour {
  // The cap of 0.999 keeps 1 inside the last cell: 0.999 * 144 is 143.856, so 143.
  const [column, row] = [x, y].map((part) => Math.floor(Math.min(Math.max(part, 0), 0.999) * 144))
  const at = ((row ?? 0) * icon.width + (column ?? 0)) * 3
  return [...photograph.subarray(at, at + 3)].map((part) => part / 255) as Colour
}

export function savePicture(
  file: URL,
  size: Size,
  colourAt: (column: number, row: number) => Colour,
): Promise<unknown> {
  const { width, height } = size
  // The clamped array cuts overshoot: a part of 1.2 becomes 306 and is stored as 255 instead of
  // wrapping.
  const bytes = new Uint8ClampedArray(width * height * 3)
  for (let place = 0; place < width * height; place++) {
    const colour = colourAt(place % width, Math.floor(place / width))
    bytes.set(
      colour.map((part) => Math.round(part * 255)),
      place * 3,
    )
  }
  // Any ending other than .png is written as JPEG.
  return sharp(bytes, { raw: { ...size, channels: 3 } })
    .toFormat(file.pathname.endsWith('.png') ? 'png' : 'jpeg')
    .toFile(fileURLToPath(file))
}
