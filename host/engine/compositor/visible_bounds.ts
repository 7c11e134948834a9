/** Texts are drawn on pictures as large as the frame, of which they fill little. */

import type { Rectangle } from '#host/engine/transcode/slot_crop.ts'

/** The smallest part that holds all that is not fully transparent, in pixels. */
export function visiblePart({ data, width, height }: ImageData): Rectangle {
  const pixels = new Uint32Array(data.buffer)
  let [left, right, top, bottom] = [width, 0, height, 0]
  for (let y = 0; y < height; y++) {
    const row = pixels.subarray(y * width, (y + 1) * width)
    const first = row.findIndex((pixel) => pixel !== 0)
    if (first < 0) continue
    left = Math.min(left, first)
    right = Math.max(right, row.findLastIndex((pixel) => pixel !== 0) + 1)
    top = Math.min(top, y)
    bottom = y + 1
  }
  return { x: left, y: top, width: Math.max(0, right - left), height: Math.max(0, bottom - top) }
}
