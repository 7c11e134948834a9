/**
 * The packages of the sample video effects: what the painter is to do, and what a moment of it looks
 * like, for the effect's picture.
 */

import type { EffectKind } from '#host/engine/compositor/effect_script.ts'
import { type Colour, photographAt } from './photograph.ts'

interface EffectPackage {
  /**
   * One package may combine several effects, as glitch does. Strength and rate are left out where
   * a row sets none: mirror has neither.
   */
  readonly effects: readonly {
    readonly kind: EffectKind
    readonly strength?: number
    readonly rate?: number
  }[]
  /** The colour of a point; both go from 0 to 1. */
  readonly icon: (x: number, y: number) => Colour
}

const at = photographAt
/**
 * Share 0 gives the first colour and 1 the other. The cast is needed because map forgets that
 * there are exactly three parts.
 */
const mix = (one: Colour, other: Colour, share: number) =>
  one.map((part, index) => part + ((other[index] ?? 0) - part) * share) as Colour
const white: Colour = [1, 1, 1]
/** The picture, larger around its middle. */
const larger = (x: number, y: number, times: number) =>
  at((x - 0.5) / times + 0.5, (y - 0.5) / times + 0.5)
/**
 * Red comes from the left of the point, blue from the right and green from the point itself, which
 * gives edges coloured fringes.
 */
const split = (x: number, y: number, apart: number): Colour => [
  at(x - apart, y)[0],
  at(x, y)[1],
  at(x + apart, y)[2],
]
/**
 * Each place is a middle and a radius.
 */
const dots = (x: number, y: number, places: readonly (readonly [number, number, number])[]) =>
  places.some(([left, top, size]) => Math.hypot(x - left, y - top) < size)
/** Four thin rays around a middle. */
const star = (x: number, y: number, left: number, top: number, size: number) =>
  Math.max(0, 1 - (Math.sqrt(Math.abs(x - left)) + Math.sqrt(Math.abs(y - top))) / Math.sqrt(size))

/** By the names of their files. */
export const effectPackages: Readonly<Record<string, EffectPackage>> = {
  shake: {
    effects: [{ kind: 'shake', strength: 0.7, rate: 4 }],
    icon: (x, y) => mix(at(x - 0.05, y - 0.03), at(x + 0.05, y + 0.03), 0.5),
  },
  pulse: {
    effects: [{ kind: 'pulse', strength: 0.8, rate: 2 }],
    // Within 0.38 of the middle only the enlarged picture shows; outside, 60% of the plain one is
    // mixed in, which leaves a visible ring.
    icon: (x, y) => mix(larger(x, y, 1.3), at(x, y), Math.hypot(x - 0.5, y - 0.5) > 0.38 ? 0.6 : 0),
  },
  soul: {
    effects: [{ kind: 'soul', strength: 0.9, rate: 1.5 }],
    icon: (x, y) => mix(at(x, y), larger(x, y, 1.5), 0.45),
  },
  flash: {
    effects: [{ kind: 'flash', strength: 0.9, rate: 2 }],
    icon: (x, y) => mix(at(x, y), white, 0.65),
  },
  split: {
    effects: [{ kind: 'splitColours', strength: 0.8, rate: 2 }],
    icon: (x, y) => split(x, y, 0.05),
  },
  glitch: {
    effects: [
      { kind: 'glitch', strength: 0.8, rate: 2 },
      { kind: 'splitColours', strength: 0.2, rate: 2 },
    ],
    // Cuts the height into eight stripes: y 0.2 falls into stripe 1, which is shifted by 0.12. At
    // y 1 the index is 8, past the end, hence the fallback to 0. The list may stand further down
    // because it is read only when an icon is drawn.
    icon: (x, y) => split(x + (slips[Math.floor(y * 8)] ?? 0), y, 0.02),
  },
  mosaic: {
    effects: [{ kind: 'mosaic', strength: 0.4 }],
    // Every point takes the colour at the middle of its cell in a grid of ten by ten: x 0.37 reads
    // at 0.35.
    icon: (x, y) => at((Math.floor(x * 10) + 0.5) / 10, (Math.floor(y * 10) + 0.5) / 10),
  },
  tiles: {
    effects: [{ kind: 'tiles', strength: 0.3 }],
    // Doubling and keeping the fraction repeats the picture twice each way: 0.7 reads at 0.4.
    icon: (x, y) => at((x * 2) % 1, (y * 2) % 1),
  },
  mirror: {
    effects: [{ kind: 'mirror' }],
    // The right half repeats the left one backwards: x 0.8 reads at 0.2.
    icon: (x, y) => at(0.5 - Math.abs(x - 0.5), y),
  },
  snow: {
    effects: [{ kind: 'snow', strength: 0.6, rate: 0.6 }],
    icon: (x, y) => (dots(x, y, flakes) ? white : at(x, y)),
  },
  sparkle: {
    effects: [{ kind: 'sparkle', strength: 0.8, rate: 1 }],
    icon: (x, y) => {
      // A star's light reaches as far as its size along the axes but only a quarter of that each
      // way on the diagonal, which makes the rays thin.
      const light =
        star(x, y, 0.3, 0.3, 0.5) + star(x, y, 0.75, 0.5, 0.3) + star(x, y, 0.4, 0.8, 0.2)
      // The light of three stars adds up, so it is capped at 1; mix would overshoot the warm white
      // beyond that.
      return mix(at(x, y), [1, 0.97, 0.8], Math.min(1, light * 2.5))
    },
  },
  old_film: {
    effects: [{ kind: 'oldFilm', strength: 0.7 }],
    icon: (x, y) => {
      const [red, green, blue] = at(x, y)
      const grey = (red + green + blue) / 3
      // Darkens towards the edges: the factor is 1.1 in the middle and 0.45 in the corners.
      const light = grey * (1.1 - 1.3 * ((x - 0.5) ** 2 + (y - 0.5) ** 2))
      // A white scratch 0.012 wide runs down at x 0.7; elsewhere less green and still less blue
      // turn the grey to sepia.
      return Math.abs(x - 0.7) < 0.006 ? white : [light, light * 0.94, light * 0.82]
    },
  },
  waves: {
    effects: [{ kind: 'waves', strength: 0.6, rate: 1 }],
    icon: (x, y) => at(x + Math.sin(y * 18) * 0.05, y + Math.cos(x * 12) * 0.03),
  },
  blur: {
    effects: [{ kind: 'blur', strength: 0.5 }],
    icon: (x, y) => {
      // Seven by seven samples around the point, up to 0.06 away in each direction.
      const near = Array.from({ length: 49 }, (_, step) =>
        at(x + ((step % 7) - 3) * 0.02, y + (Math.floor(step / 7) - 3) * 0.02),
      )
      // A running mean: without a starting value, reduce begins at count 1, so the second colour
      // weighs 1/2, the third 1/3, and in the end all 49 weigh the same.
      return near.reduce((sum, colour, count) => mix(sum, colour, 1 / (count + 1)))
    },
  },
}

/** How far each stripe of a broken picture lies off its place. */
const slips = [0, 0.12, 0, -0.08, 0, 0, 0.16, 0]

/**
 * Left, top and radius of each flake, as dots takes them, in parts of the picture's side.
 */
const flakes = [
  [0.15, 0.2, 0.035],
  [0.4, 0.1, 0.025],
  [0.7, 0.22, 0.04],
  [0.88, 0.45, 0.03],
  [0.25, 0.5, 0.03],
  [0.55, 0.45, 0.035],
  [0.1, 0.78, 0.04],
  [0.42, 0.75, 0.025],
  [0.72, 0.8, 0.035],
] as const
