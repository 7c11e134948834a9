/** Finds the bounding box of a picture's visible part: texts come as pictures of the whole frame. */

import type { Rectangle } from '#host/engine/media/slot_geometry.ts'

/** The bounding box of all pixels that are not fully transparent. */
export function visibleBounds({ data, width, height }: ImageData): Rectangle {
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
