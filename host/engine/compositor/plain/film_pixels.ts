/** Paints the picture of a film over a whole frame, pixel by pixel. */

import type { Conversion } from '#host/engine/compositor/painting/colours.ts'
import type { ColourTable } from '#host/engine/compositor/plain/colour_table.ts'
import type { Quad } from '#host/engine/compositor/quad.ts'
import type { Size } from '#host/engine/media/canvas.ts'

/** A plane of brightness, and two of colour differences with half as many rows and columns. */
export interface Planes extends Size {
  readonly bytes: Uint8Array
  readonly layout: readonly PlaneLayout[]
}

export interface FilmLook {
  /** It fills the frame; the film stands upright or lies. */
  readonly quad: Quad
  readonly conversion: Conversion
  readonly table: ColourTable | null
}

/** `frame`: a number for each pixel, whose lowest byte is red. */
export function paintFilm(film: Planes, look: FilmLook, frame: Int32Array, size: Size): void {
  const { bytes } = film
  const [, blueness = 0, redness = 0] = film.layout.map(({ offset }) => offset)
  const { across, down } = waysThrough(film, look.quad, size)
  const { before, after, share, colour } = across
  const { light, redOfRedness, greenOfBlueness, greenOfRedness, blueOfBlueness } = sumsOf(
    look.conversion,
  )
  const { table } = look
  const { width, height } = size
  let at = 0
  for (let y = 0; y < height; y++) {
    const top = down.before[y] as number
    const bottom = down.after[y] as number
    const lower = down.share[y] as number
    const upper = 256 - lower
    const colourRow = down.colour[y] as number
    for (let x = 0; x < width; x++) {
      const left = before[x] as number
      const right = after[x] as number
      const one = (bytes[top + left] as number) * upper + (bytes[bottom + left] as number) * lower
      const two = (bytes[top + right] as number) * upper + (bytes[bottom + right] as number) * lower
      const bright = light[(one * 256 + (two - one) * (share[x] as number)) >> 16] as number
      const place = colourRow + (colour[x] as number)
      const u = bytes[blueness + place] as number
      const v = bytes[redness + place] as number
      let red = byte((bright + (redOfRedness[v] as number)) >> 6)
      let green = byte(
        (bright + (greenOfBlueness[u] as number) + (greenOfRedness[v] as number)) >> 6,
      )
      let blue = byte((bright + (blueOfBlueness[u] as number)) >> 6)
      if (table) {
        const change = table[((blue & 252) << 10) | ((green & 252) << 4) | (red >> 2)] as number
        red = byte(red + (change & 1023) - 512)
        green = byte(green + ((change >> 10) & 1023) - 512)
        blue = byte(blue + ((change >> 20) & 1023) - 512)
      }
      frame[at++] = red | (green << 8) | (blue << 16) | opaque
    }
  }
}

const opaque = 255 << 24
const byte = (value: number) => Math.min(Math.max(0, value), 255)

/** What each possible value of a plane adds to the colours, times 64. */
function sumsOf({ toColours, black }: Conversion) {
  const sum = (plane: number, colour: number, start = 0) =>
    Int32Array.from({ length: 256 }, (_, value) =>
      Math.round(64 * ((toColours[plane * 3 + colour] ?? 0) * value + start * 255)),
    )
  const [red = 0, green = 0, blue = 0] = black
  return {
    light: sum(0, 0),
    redOfRedness: sum(2, 0, red),
    greenOfBlueness: sum(1, 1, green),
    greenOfRedness: sum(2, 1),
    blueOfBlueness: sum(1, 2, blue),
  }
}

/** For each column, or each row, of the frame: where it lies in the planes. */
interface Way {
  /** The pixels of the film between which it lies, and the share of the second, of 256. */
  readonly before: Int32Array
  readonly after: Int32Array
  readonly share: Int32Array
  /** The nearest colour difference. Nobody sees that there are only half as many. */
  readonly colour: Int32Array
}

function waysThrough(film: Planes, { place, part }: Quad, size: Size) {
  const [brightness, blueness] = film.layout
  const row = { length: film.width, step: 1, colourStep: 1 }
  const column = {
    length: film.height,
    step: brightness?.stride ?? 0,
    colourStep: blueness?.stride ?? 0,
  }
  const [rightX = 0, rightY = 0, , downX = 0, downY = 0, , startX = 0, startY = 0] = part
  const [width = 1, , , , height = 1, , left = 0, top = 0] = place
  // In a film that lies, the frame's rows are columns.
  const isLying = rightX === 0
  return {
    across: wayAlong(isLying ? column : row, size.width, (share) => {
      const inQuad = (share * 2 - 1 - left) / width
      return isLying ? startY + inQuad * rightY : startX + inQuad * rightX
    }),
    down: wayAlong(isLying ? row : column, size.height, (share) => {
      const inQuad = (1 - share * 2 - top) / height
      return isLying ? startX + inQuad * downX : startY + inQuad * downY
    }),
  }
}

/** `placeOf` gives the place in the film, as a share of its side, for one in the frame. */
function wayAlong(
  side: { readonly length: number; readonly step: number; readonly colourStep: number },
  count: number,
  placeOf: (share: number) => number,
): Way {
  const way = {
    before: new Int32Array(count),
    after: new Int32Array(count),
    share: new Int32Array(count),
    colour: new Int32Array(count),
  }
  const last = side.length - 1
  for (let index = 0; index < count; index++) {
    const place = placeOf((index + 0.5) / count) * side.length
    const middle = Math.min(Math.max(0, place - 0.5), last)
    const before = Math.floor(middle)
    way.before[index] = before * side.step
    way.after[index] = Math.min(before + 1, last) * side.step
    way.share[index] = (middle - before) * 256
    way.colour[index] = (Math.min(Math.max(0, Math.floor(place)), last) >> 1) * side.colourStep
  }
  return way
}
