/** Paints the picture of a film, pixel by pixel. */

import type { Quad } from '#host/engine/compositor/quad.ts'
import type { ColourTable } from '#host/engine/compositor/software/packed_lut.ts'
import type { Conversion } from '#host/engine/compositor/yuv_to_rgb.ts'
import type { Size } from '#host/engine/media/canvas.ts'

/** A plane of brightness, and two of colour differences with half as many rows and columns. */
export interface Planes extends Size {
  readonly bytes: Uint8Array
  readonly layout: readonly PlaneLayout[]
}

export interface FilmLook {
  /** Never aslant; the film may be stored lying. */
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
  for (let y = down.first; y < down.end; y++) {
    let at = y * size.width + across.first
    const top = down.before[y] as number
    const bottom = down.after[y] as number
    const lower = down.share[y] as number
    const upper = 256 - lower
    const colourRow = down.colour[y] as number
    for (let x = across.first; x < across.end; x++) {
      const left = before[x] as number
      const right = after[x] as number
      const one = (bytes[top + left] as number) * upper + (bytes[bottom + left] as number) * lower
      const two = (bytes[top + right] as number) * upper + (bytes[bottom + right] as number) * lower
      const brightness = (one * 256 + (two - one) * (share[x] as number) + 32768) >> 16
      const bright = light[brightness] as number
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

/** Without it, some readers of a picture see nothing. */
export const opaque = 255 << 24
// biome-ignore lint/complexity/useMathMinMax: painting would take a tenth longer
const byte = (value: number) => (value < 0 ? 0 : value > 255 ? 255 : value)

/** What each possible value of a plane adds to the colours, times 64. */
function sumsOf({ toColours, black }: Conversion) {
  const sum = (plane: number, colour: number, start = 0) =>
    Int32Array.from({ length: 256 }, (_, value) =>
      Math.round(64 * ((toColours[plane * 3 + colour] ?? 0) * value + start * 255)),
    )
  // With half a shade more, colours are rounded and not cut off.
  const [red = 0, green = 0, blue = 0] = black.map((value) => value + 0.5 / 255)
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
  /** The film is seen from here to before the end. */
  readonly first: number
  readonly end: number
  /** The pixels of the film that are mixed for each, and the share of the second, of 256. */
  readonly before: Int32Array
  readonly after: Int32Array
  readonly share: Int32Array
  /** The nearest colour difference. Nobody sees that there are only half as many. */
  readonly colour: Int32Array
}

/**
 * A share of the frame that nobody sees. It decides for pixels whose middle lies on the edge of the
 * film: as with WebGL, they belong to it on the left and at the bottom.
 */
const inexact = 1e-6

function waysThrough(film: Planes, { place, part }: Quad, size: Size) {
  const [brightness, blueness] = film.layout
  const row = { length: film.width, step: 1, colourStep: 1 }
  const column = {
    length: film.height,
    step: brightness?.stride ?? 0,
    colourStep: blueness?.stride ?? 0,
  }
  const [rightX = 0, rightY = 0, , downX = 0, downY = 0, , startX = 0, startY = 0] = part
  const [width = 0, , , , height = 0, , left = 0, top = 0] = place
  const across = { count: size.width, start: (left + 1) / 2 - inexact, length: width / 2 }
  const down = { count: size.height, start: (1 - top) / 2 + inexact, length: -height / 2 }
  // In a film that lies, the frame's rows are columns.
  const isLying = rightX === 0
  return {
    across: isLying
      ? wayThrough(column, across, startY, rightY)
      : wayThrough(row, across, startX, rightX),
    down: isLying ? wayThrough(row, down, startX, downX) : wayThrough(column, down, startY, downY),
  }
}

/**
 * Through one side of the film, of which the part of this `length` from `start` on is seen; both are
 * shares of it. `frame` tells how many columns or rows there are, and where on them the film lies.
 */
function wayThrough(
  side: { readonly length: number; readonly step: number; readonly colourStep: number },
  frame: { readonly count: number; readonly start: number; readonly length: number },
  start: number,
  length: number,
): Way {
  const { count } = frame
  const way = {
    first: Math.max(0, Math.ceil(frame.start * count - 0.5)),
    end: Math.min(count, Math.ceil((frame.start + frame.length) * count - 0.5)),
    before: new Int32Array(count),
    after: new Int32Array(count),
    share: new Int32Array(count),
    colour: new Int32Array(count),
  }
  const last = side.length - 1
  const within = (place: number) => Math.min(Math.max(0, place), last)
  const shrinking = Math.abs(length * side.length) / (frame.length * count)
  for (let index = way.first; index < way.end; index++) {
    const seen = ((index + 0.5) / count - frame.start) / frame.length
    const place = (start + seen * length) * side.length
    const middle = within(place - 0.5)
    // The two next to each other would leave out most of what lies below a small pixel.
    const isSmall = shrinking > 2
    const before = Math.floor(isSmall ? within(place - shrinking / 4) : middle)
    const after = isSmall ? Math.floor(within(place + shrinking / 4)) : within(before + 1)
    way.before[index] = before * side.step
    way.after[index] = after * side.step
    way.share[index] = isSmall ? 128 : (middle - before) * 256
    way.colour[index] = (Math.floor(within(place)) >> 1) * side.colourStep
  }
  return way
}
