/** Draws a video frame in software: scales it bilinearly and looks its colours up. */

import type { Quad } from '#host/engine/compositor/quad.ts'
import type { ColourTable } from '#host/engine/compositor/software/colour_table.ts'
import type { Size } from '#proto/size.ts'

/** YUV 4:2:0: a plane of luma, and two of chroma with half as many rows and columns. */
export interface Planes extends Size {
  readonly bytes: Uint8Array
  readonly layout: readonly PlaneLayout[]
}

/** `quad` is rotated by quarter turns only. `frame`: RGBA, a little-endian number for each pixel. */
export function drawVideo(
  film: Planes,
  quad: Quad,
  colours: ColourTable,
  frame: Int32Array,
  size: Size,
): void {
  const plane = (index: number) => film.bytes.subarray(film.layout[index]?.offset)
  const [luma, u, v] = [plane(0), plane(1), plane(2)]
  const { across, down } = samplesOf(film, quad, size)
  const columns = across.samples.subarray(across.first * 4, across.end * 4)
  const chroma = new Int32Array(across.end - across.first)
  let chromaRow = -1
  for (let y = down.first; y < down.end; y++) {
    const [top = 0, bottom = 0, lower = 0, nearest = 0] = down.samples.subarray(y * 4, y * 4 + 4)
    if (nearest !== chromaRow) readChroma(u.subarray(nearest), v.subarray(nearest), columns, chroma)
    chromaRow = nearest
    const start = y * size.width + across.first
    const row = frame.subarray(start, start + chroma.length)
    addLuma(luma.subarray(top), luma.subarray(bottom), lower, columns, chroma, row)
    lookUp(row, colours)
  }
}

// Each of these is a short loop, called for each row: the browser compiles it well, and soon.

/** U and V of each column, at their places in the index of a `ColourTable`. */
function readChroma(u: Uint8Array, v: Uint8Array, columns: Int32Array, chroma: Int32Array): void {
  for (let x = 0; x < chroma.length; x++) {
    const place = columns[x * 4 + 3] as number
    chroma[x] = ((u[place] as number) << 16) | ((v[place] as number) << 8)
  }
}

/** Interpolates between two rows of luma. `Math.imul` needs no check for overflows. */
function addLuma(
  top: Uint8Array,
  bottom: Uint8Array,
  lower: number,
  columns: Int32Array,
  chroma: Int32Array,
  row: Int32Array,
): void {
  const upper = 256 - lower
  for (let x = 0; x < row.length; x++) {
    const left = columns[x * 4] as number
    const right = columns[x * 4 + 1] as number
    const one = Math.imul(top[left] as number, upper) + Math.imul(bottom[left] as number, lower)
    const two = Math.imul(top[right] as number, upper) + Math.imul(bottom[right] as number, lower)
    const luma = ((one << 8) + Math.imul(two - one, columns[x * 4 + 2] as number) + 32768) >> 16
    row[x] = (chroma[x] as number) | luma
  }
}

function lookUp(row: Int32Array, colours: ColourTable): void {
  const { known } = colours
  for (let x = 0; x < row.length; x++) {
    const yuv = row[x] as number
    row[x] = (known[yuv] as number) || colours.add(yuv)
  }
}

/** The samples of the planes for each column, or each row, of the frame. */
interface Samples {
  /** The film covers the frame from here to before the end. */
  readonly first: number
  readonly end: number
  /**
   * Four numbers each: the two luma samples that are interpolated, the weight of the second, of 256,
   * and the nearest chroma sample, which is not interpolated: nobody sees that.
   */
  readonly samples: Int32Array
}

/**
 * A share of the frame. It breaks ties for pixels whose centre lies on the edge of the film: by
 * WebGL's fill rule, they belong to it on the left and at the bottom.
 */
const epsilon = 1e-6

function samplesOf(film: Planes, { place, part }: Quad, size: Size) {
  const [luma, chroma] = film.layout
  const row = { length: film.width, step: 1, chromaStep: 1 }
  const column = {
    length: film.height,
    step: luma?.stride ?? 0,
    chromaStep: chroma?.stride ?? 0,
  }
  const [rightX = 0, rightY = 0, , downX = 0, downY = 0, , startX = 0, startY = 0] = part
  const [width = 0, , , , height = 0, , left = 0, top = 0] = place
  const across = { count: size.width, start: (left + 1) / 2 - epsilon, length: width / 2 }
  const down = { count: size.height, start: (1 - top) / 2 + epsilon, length: -height / 2 }
  // Where the film is rotated by a quarter turn, the frame's rows are its columns.
  const isTransposed = rightX === 0
  return {
    across: isTransposed
      ? samplesAlong(column, across, startY, rightY)
      : samplesAlong(row, across, startX, rightX),
    down: isTransposed
      ? samplesAlong(row, down, startX, downX)
      : samplesAlong(column, down, startY, downY),
  }
}

/**
 * Along one side of the film, of which the part of this `length` from `start` on is seen; both are
 * shares of it. `frame` tells how many columns or rows there are, and where on them the film lies.
 */
function samplesAlong(
  side: { readonly length: number; readonly step: number; readonly chromaStep: number },
  frame: { readonly count: number; readonly start: number; readonly length: number },
  start: number,
  length: number,
): Samples {
  const { count } = frame
  const first = Math.max(0, Math.ceil(frame.start * count - 0.5))
  const end = Math.min(count, Math.ceil((frame.start + frame.length) * count - 0.5))
  const samples = new Int32Array(count * 4)
  const last = side.length - 1
  const within = (place: number) => Math.min(Math.max(0, place), last)
  const shrinking = Math.abs(length * side.length) / (frame.length * count)
  for (let index = first; index < end; index++) {
    const seen = ((index + 0.5) / count - frame.start) / frame.length
    const place = (start + seen * length) * side.length
    const middle = within(place - 0.5)
    // Minification: two neighbouring samples would alias, so two are averaged that lie further apart.
    const isSmall = shrinking > 2
    const before = Math.floor(isSmall ? within(place - shrinking / 4) : middle)
    const after = isSmall ? Math.floor(within(place + shrinking / 4)) : within(before + 1)
    const weight = isSmall ? 128 : (middle - before) * 256
    const chroma = (Math.floor(within(place)) >> 1) * side.chromaStep
    samples.set([before * side.step, after * side.step, weight, chroma], index * 4)
  }
  return { first, end, samples }
}
