/** What a colour filter does to each colour, ready to be looked up for every pixel. */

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
  const steps = Array.from({ length: shades }, (_, shade) => stepOf(shade * 4 + 1.5, side))
  const cube = Float32Array.from(colours)
  const slice = new Float32Array(side * side * 4)
  const row = new Float32Array(side * 4)
  const colour = new Float32Array(4)
  let at = 0
  for (const blue of steps) {
    mix(cube, blue, slice)
    for (const green of steps) {
      mix(slice, green, row)
      for (const red of steps) {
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

const changeOf = (colour = 0, { value }: Step, strength: number) =>
  Math.round(512 + (colour - value) * strength)

/** A shade, and where it lies between two of those that the filter knows. */
interface Step {
  readonly value: number
  readonly before: number
  readonly share: number
}

function stepOf(value: number, side: number): Step {
  const place = (value / 255) * (side - 1)
  const before = Math.min(Math.floor(place), side - 2)
  return { value, before, share: place - before }
}

/** Mixes two parts that lie next to each other; all are as long as the mixture. */
function mix(parts: Float32Array, { before, share }: Step, mixture: Float32Array) {
  const { length } = mixture
  const start = before * length
  for (let at = 0; at < length; at++) {
    const first = parts[start + at] as number
    mixture[at] = first + ((parts[start + length + at] as number) - first) * share
  }
}
