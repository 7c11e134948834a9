/** Draws a video frame in software: scales it bilinearly and converts it from YUV to RGB. */

import type { Quad } from '#host/engine/compositor/quad.ts'
import type { PackedLut } from '#host/engine/compositor/software/packed_lut.ts'
import type { YuvToRgb } from '#host/engine/compositor/yuv_to_rgb.ts'
import type { Size } from '#host/engine/media/canvas.ts'

/** YUV 4:2:0: a plane of luma, and two of chroma with half as many rows and columns. */
export interface Planes extends Size {
  readonly bytes: Uint8Array
  readonly layout: readonly PlaneLayout[]
}

export interface VideoLook {
  /** Rotated by quarter turns only. */
  readonly quad: Quad
  readonly conversion: YuvToRgb
  readonly table: PackedLut | null
}

/** `frame`: RGBA, a little-endian number for each pixel. */
export function drawVideo(film: Planes, look: VideoLook, frame: Int32Array, size: Size): void {
  const { bytes } = film
  const [, uPlane = 0, vPlane = 0] = film.layout.map(({ offset }) => offset)
  const { across, down } = samplesOf(film, look.quad, size)
  const { before, after, weight, chroma } = across
  const { ofLuma, redOfV, greenOfU, greenOfV, blueOfU } = conversionTables(look.conversion)
  const { table } = look
  for (let y = down.first; y < down.end; y++) {
    let at = y * size.width + across.first
    const top = down.before[y] as number
    const bottom = down.after[y] as number
    const lower = down.weight[y] as number
    const upper = 256 - lower
    const chromaRow = down.chroma[y] as number
    for (let x = across.first; x < across.end; x++) {
      const left = before[x] as number
      const right = after[x] as number
      const one = (bytes[top + left] as number) * upper + (bytes[bottom + left] as number) * lower
      const two = (bytes[top + right] as number) * upper + (bytes[bottom + right] as number) * lower
      const luma = (one * 256 + (two - one) * (weight[x] as number) + 32768) >> 16
      const grey = ofLuma[luma] as number
      const place = chromaRow + (chroma[x] as number)
      const u = bytes[uPlane + place] as number
      const v = bytes[vPlane + place] as number
      let red = clamp((grey + (redOfV[v] as number)) >> 6)
      let green = clamp((grey + (greenOfU[u] as number) + (greenOfV[v] as number)) >> 6)
      let blue = clamp((grey + (blueOfU[u] as number)) >> 6)
      if (table) {
        const change = table[((blue & 252) << 10) | ((green & 252) << 4) | (red >> 2)] as number
        red = clamp(red + (change & 1023) - 512)
        green = clamp(green + ((change >> 10) & 1023) - 512)
        blue = clamp(blue + ((change >> 20) & 1023) - 512)
      }
      frame[at++] = red | (green << 8) | (blue << 16) | opaque
    }
  }
}

/** Full alpha: without it, some readers of a frame see nothing. */
export const opaque = 255 << 24
// biome-ignore lint/complexity/useMathMinMax: painting would take a tenth longer
const clamp = (value: number) => (value < 0 ? 0 : value > 255 ? 255 : value)

/** The conversion as lookup tables in fixed point (times 64), one for each plane and colour. */
function conversionTables({ matrix, offset }: YuvToRgb) {
  const sum = (plane: number, colour: number, start = 0) =>
    Int32Array.from({ length: 256 }, (_, value) =>
      Math.round(64 * ((matrix[plane * 3 + colour] ?? 0) * value + start * 255)),
    )
  // Half a step more: the shift by 6 bits then rounds instead of truncating.
  const [red = 0, green = 0, blue = 0] = offset.map((value) => value + 0.5 / 255)
  return {
    ofLuma: sum(0, 0),
    redOfV: sum(2, 0, red),
    greenOfU: sum(1, 1, green),
    greenOfV: sum(2, 1),
    blueOfU: sum(1, 2, blue),
  }
}

/** The samples of the planes for each column, or each row, of the frame. */
interface Samples {
  /** The film covers the frame from here to before the end. */
  readonly first: number
  readonly end: number
  /** The two luma samples that are interpolated, and the weight of the second, of 256. */
  readonly before: Int32Array
  readonly after: Int32Array
  readonly weight: Int32Array
  /** The nearest chroma sample: not interpolated, which nobody sees. */
  readonly chroma: Int32Array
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
  const samples = {
    first: Math.max(0, Math.ceil(frame.start * count - 0.5)),
    end: Math.min(count, Math.ceil((frame.start + frame.length) * count - 0.5)),
    before: new Int32Array(count),
    after: new Int32Array(count),
    weight: new Int32Array(count),
    chroma: new Int32Array(count),
  }
  const last = side.length - 1
  const within = (place: number) => Math.min(Math.max(0, place), last)
  const shrinking = Math.abs(length * side.length) / (frame.length * count)
  for (let index = samples.first; index < samples.end; index++) {
    const seen = ((index + 0.5) / count - frame.start) / frame.length
    const place = (start + seen * length) * side.length
    const middle = within(place - 0.5)
    // Minification: two neighbouring samples would alias, so two are averaged that lie further apart.
    const isSmall = shrinking > 2
    const before = Math.floor(isSmall ? within(place - shrinking / 4) : middle)
    const after = isSmall ? Math.floor(within(place + shrinking / 4)) : within(before + 1)
    samples.before[index] = before * side.step
    samples.after[index] = after * side.step
    samples.weight[index] = isSmall ? 128 : (middle - before) * 256
    samples.chroma[index] = (Math.floor(within(place)) >> 1) * side.chromaStep
  }
  return samples
}
