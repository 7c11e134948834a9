/** How the brightness and the two colour differences of a film's pictures become red, green, blue. */

import type { Matrix } from '#host/engine/compositor/quad.ts'

/** What red and blue count for in the brightness. */
const weights: Readonly<Record<string, readonly [red: number, blue: number]>> = {
  bt709: [0.2126, 0.0722],
  bt470bg: [0.299, 0.114],
  smpte170m: [0.299, 0.114],
  'bt2020-ncl': [0.2627, 0.0593],
}

interface ColourSpace {
  readonly matrix: string | null
  readonly fullRange: boolean | null
}

export interface Conversion {
  readonly toColours: Matrix
  /** Is added afterwards. */
  readonly black: readonly number[]
}

export function conversionFrom({ matrix, fullRange }: ColourSpace): Conversion {
  const [red, blue] = weights[matrix ?? 'bt709'] ?? [0.2126, 0.0722]
  const green = 1 - red - blue
  const light = fullRange ? 1 : 255 / 219
  const difference = fullRange ? 1 : 255 / 224
  const ofBlueness = [0, (-2 * blue * (1 - blue)) / green, 2 * (1 - blue)]
  const ofRedness = [2 * (1 - red), (-2 * red * (1 - red)) / green, 0]
  const toColours = [
    ...[light, light, light],
    ...ofBlueness.map((share) => share * difference),
    ...ofRedness.map((share) => share * difference),
  ]
  // Where nothing is seen, brightness is 16 and the differences are 128, of 255.
  const zero = [fullRange ? 0 : 16 / 255, 128 / 255, 128 / 255]
  const black = [0, 1, 2].map(
    (colour) =>
      -zero.reduce((sum, value, plane) => sum + value * (toColours[plane * 3 + colour] ?? 0), 0),
  )
  return { toColours, black }
}
