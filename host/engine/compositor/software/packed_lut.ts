/** What a colour filter does to each colour, ready to be looked up for every pixel. */

import { type Between, between, mix } from '#host/engine/compositor/software/interpolation.ts'

/** Shades of red, green and blue that the table tells apart. */
const shades = 64

/**
 * By how much red, green and blue change, ten bits each, of which 512 stands for nothing; red
 * changes fastest. From one shade to the next the change differs little, unlike the colour itself:
 * no steps are seen.
 */
export type ColourTable = Int32Array

export interface Filter {
  /** See `FilterCube`. */
  readonly colours: Uint8Array
  readonly side: number
  readonly strength: number
}

export function colourTable({ colours, side, strength }: Filter): ColourTable {
  const table = new Int32Array(shades ** 3)
  const all = Array.from({ length: shades }, (_, shade) => shadeOf(shade * 4 + 1.5, side))
  const cube = Float32Array.from(colours)
  const slice = new Float32Array(side * side * 4)
  const row = new Float32Array(side * 4)
  const colour = new Float32Array(4)
  let at = 0
  for (const blue of all) {
    mix(cube, blue, slice)
    for (const green of all) {
      mix(slice, green, row)
      for (const red of all) {
        mix(row, red, colour)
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

/** A shade, and where it lies between two of those that the filter knows. */
interface Shade extends Between {
  readonly value: number
}

function shadeOf(value: number, side: number): Shade {
  return { value, ...between((value / 255) * (side - 1), side) }
}
