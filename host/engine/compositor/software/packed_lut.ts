/** The lookup table of a colour filter, interpolated ahead and packed for one lookup per pixel. */

import {
  type Between,
  between,
  interpolate,
} from '#host/engine/compositor/software/interpolation.ts'

/** The resolution along each axis of the cube. */
const shades = 64

/**
 * The differences of red, green and blue, ten bits each with an offset of 512; red changes fastest.
 * Differences instead of colours avoid banding: from one entry to the next they change little.
 */
export type PackedLut = Int32Array

export interface Filter {
  /** See `FilterLut`. */
  readonly colours: Uint8Array
  readonly side: number
  readonly strength: number
}

export function packLut({ colours, side, strength }: Filter): PackedLut {
  const table = new Int32Array(shades ** 3)
  const all = Array.from({ length: shades }, (_, shade) => shadeOf(shade * 4 + 1.5, side))
  const cube = Float32Array.from(colours)
  const slice = new Float32Array(side * side * 4)
  const row = new Float32Array(side * 4)
  const colour = new Float32Array(4)
  let at = 0
  for (const blue of all) {
    interpolate(cube, blue, slice)
    for (const green of all) {
      interpolate(slice, green, row)
      for (const red of all) {
        interpolate(row, red, colour)
        table[at++] =
          changeOf(colour[0], red, strength) |
          (changeOf(colour[1], green, strength) << 10) |
          (changeOf(colour[2], blue, strength) << 20)
      }
    }
  }
  return table
}

const changeOf = (colour = 0, { value }: Shade, strength: number) =>
  Math.round(512 + (colour - value) * strength)

/** A shade, and its place between two entries of the filter. */
interface Shade extends Between {
  readonly value: number
}

function shadeOf(value: number, side: number): Shade {
  return { value, ...between((value / 255) * (side - 1), side) }
}
