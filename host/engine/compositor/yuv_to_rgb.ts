/** The colour conversion of video frames from YUV (luma and two chroma planes) to RGB. */

import type { Matrix } from '#host/engine/compositor/quad.ts'

/** The luma coefficients of red and blue. */
const lumaCoefficients: Readonly<Record<string, readonly [red: number, blue: number]>> = {
  bt709: [0.2126, 0.0722],
  bt470bg: [0.299, 0.114],
  smpte170m: [0.299, 0.114],
  'bt2020-ncl': [0.2627, 0.0593],
}

interface ColourSpace {
  readonly matrix: string | null
  readonly fullRange: boolean | null
}

/** RGB = matrix × YUV + offset. */
export interface YuvToRgb {
  readonly matrix: Matrix
  readonly offset: readonly number[]
}

export function yuvToRgb({ matrix: name, fullRange }: ColourSpace): YuvToRgb {
  const [red, blue] = lumaCoefficients[name ?? 'bt709'] ?? [0.2126, 0.0722]
  const green = 1 - red - blue
  const lumaScale = fullRange ? 1 : 255 / 219
  const chromaScale = fullRange ? 1 : 255 / 224
  const ofU = [0, (-2 * blue * (1 - blue)) / green, 2 * (1 - blue)]
  const ofV = [2 * (1 - red), (-2 * red * (1 - red)) / green, 0]
  const matrix = [
    ...[lumaScale, lumaScale, lumaScale],
    ...ofU.map((share) => share * chromaScale),
    ...ofV.map((share) => share * chromaScale),
  ]
  // Black is 16, 128, 128 of 255 in limited range, and 0, 128, 128 in full range.
  const black = [fullRange ? 0 : 16 / 255, 128 / 255, 128 / 255]
  const offset = [0, 1, 2].map(
    (colour) =>
      -black.reduce((sum, value, plane) => sum + value * (matrix[plane * 3 + colour] ?? 0), 0),
  )
  return { matrix, offset }
}
