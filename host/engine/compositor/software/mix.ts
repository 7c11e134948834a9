/** Mixes two pictures in software. */

import { opaque } from '#host/engine/compositor/software/colour_table.ts'

/**
 * Mixes `other` into `pixels`, as a share from 0 to 1. Both are RGBA, a little-endian number for each
 * pixel.
 */
export function mixInto(pixels: Int32Array, other: Int32Array, share: number): void {
  const weight = Math.round(share * 256)
  const rest = 256 - weight
  for (let at = 0; at < pixels.length; at++) {
    const one = pixels[at] as number
    const two = other[at] as number
    // Red and blue are calculated together: the byte between them takes what is carried.
    const redAndBlue =
      (Math.imul(one & 0xff00ff, rest) + Math.imul(two & 0xff00ff, weight) + 0x800080) >>> 8
    const green = Math.imul((one >> 8) & 0xff, rest) + Math.imul((two >> 8) & 0xff, weight) + 0x80
    pixels[at] = (redAndBlue & 0xff00ff) | (green & 0xff00) | opaque
  }
}
