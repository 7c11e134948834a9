/** Converts the colours of a film from YUV to RGB and applies its filter, to each colour only once. */

import type { YuvToRgb } from '#host/engine/compositor/yuv_to_rgb.ts'

export interface ColourLook {
  /** Differs where the conversion or the filter does. */
  readonly key: string
  readonly conversion: YuvToRgb
  readonly filter: Filter | null
}

interface Filter {
  /** See `FilterLut`. */
  readonly colours: Uint8Array
  readonly side: number
  readonly strength: number
}

/** Full alpha: without it, some readers of a frame see nothing. */
export const opaque = 255 << 24

export class ColourTable {
  /**
   * RGBA, a little-endian number for each colour that was seen, by its U, V and luma, a byte each; 0
   * for the others. Of these 64 MB, memory is taken only where something is written, and a film has
   * few of all colours.
   */
  readonly known = new Int32Array(2 ** 24)

  constructor(readonly look: ColourLook) {}

  /** Gives the colour for these U, V and luma, which is known from then on. */
  add(yuv: number): number {
    const red = this.channel(0, yuv)
    const green = this.channel(1, yuv)
    const blue = this.channel(2, yuv)
    const { filter } = this.look
    const colour = filter ? filtered(red, green, blue, filter) : packed(red, green, blue)
    this.known[yuv] = colour
    return colour
  }

  private channel(index: number, yuv: number): number {
    const { matrix, offset } = this.look.conversion
    const ofLuma = (matrix[index] as number) * (yuv & 255)
    const ofU = (matrix[index + 3] as number) * (yuv >> 16)
    const ofV = (matrix[index + 6] as number) * ((yuv >> 8) & 255)
    return Math.min(Math.max(0, ofLuma + ofU + ofV + (offset[index] as number) * 255), 255)
  }
}

/** Interpolated between the eight nearest entries of the filter. */
function filtered(red: number, green: number, blue: number, filter: Filter): number {
  const { colours, side, strength } = filter
  const step = (side - 1) / 255
  const x = red * step
  const y = green * step
  const z = blue * step
  const left = Math.min(Math.floor(x), side - 2)
  const top = Math.min(Math.floor(y), side - 2)
  const near = Math.min(Math.floor(z), side - 2)
  let newRed = red * (1 - strength)
  let newGreen = green * (1 - strength)
  let newBlue = blue * (1 - strength)
  for (let corner = 0; corner < 8; corner++) {
    const right = corner & 1
    const down = (corner >> 1) & 1
    const far = corner >> 2
    const weight =
      strength *
      Math.abs(1 - right - x + left) *
      Math.abs(1 - down - y + top) *
      Math.abs(1 - far - z + near)
    const entry = (((near + far) * side + top + down) * side + left + right) * 4
    newRed += weight * (colours[entry] as number)
    newGreen += weight * (colours[entry + 1] as number)
    newBlue += weight * (colours[entry + 2] as number)
  }
  return packed(newRed, newGreen, newBlue)
}

const packed = (red: number, green: number, blue: number) =>
  Math.round(red) | (Math.round(green) << 8) | (Math.round(blue) << 16) | opaque
