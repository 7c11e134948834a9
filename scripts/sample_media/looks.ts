/** What colour filters make of a colour. */

import type { Colour } from './photograph.ts'

type Look = (colour: Colour) => Colour

const greyOf = ([red, green, blue]: Colour) => red * 0.2126 + green * 0.7152 + blue * 0.0722
const limited = (value: number) => Math.min(1, Math.max(0, value))

/** Above 1 colours get stronger, at 0 nothing but grey is left. */
const saturate =
  (amount: number): Look =>
  (colour) => {
    const grey = greyOf(colour)
    return colour.map((part) => limited(grey + (part - grey) * amount)) as Colour
  }
const tint =
  (...amounts: Colour): Look =>
  (colour) =>
    colour.map((part, index) => limited(part * (amounts[index] ?? 1))) as Colour
const contrast =
  (amount: number): Look =>
  (colour) =>
    colour.map((part) => limited((part - 0.5) * amount + 0.5)) as Colour
/** Lifts the middle tones above 1, and leaves black and white. */
const brighten =
  (amount: number): Look =>
  (colour) =>
    colour.map((part) => part ** (1 / amount)) as Colour
/** Dark parts go towards one colour, bright parts towards another. */
const tone =
  (dark: Colour, bright: Colour, amount: number): Look =>
  (colour) => {
    const grey = greyOf(colour)
    return colour.map((part, index) => {
      const toned = (dark[index] ?? 0) * (1 - grey) + (bright[index] ?? 1) * grey
      return limited(part + (toned - part) * amount)
    }) as Colour
  }

const inTurn =
  (...steps: readonly Look[]): Look =>
  (colour) =>
    steps.reduce((changed, step) => step(changed), colour)

/** By the names of their files. */
export const looks: Readonly<Record<string, Look>> = {
  dew: inTurn(brighten(1.35), tint(0.96, 1.04, 1.02), saturate(1.1)),
  lime: inTurn(brighten(1.2), tint(0.94, 1.1, 0.8), saturate(1.2)),
  breeze: inTurn(brighten(1.2), tone([0.05, 0.2, 0.35], [0.92, 1, 1], 0.35)),
  cream: inTurn(brighten(1.3), contrast(0.85), tint(1.08, 1.02, 0.9)),
  sepia: tone([0.14, 0.07, 0.02], [1, 0.91, 0.72], 0.85),
  harbour: inTurn(contrast(1.2), tone([0, 0.18, 0.16], [1, 0.86, 0.6], 0.4), saturate(1.2)),
  dusk: inTurn(tint(1.2, 0.95, 0.72), tone([0.2, 0.02, 0.2], [1, 0.85, 0.55], 0.35)),
  grey: inTurn(saturate(0), contrast(1.25)),
  neon: inTurn(contrast(1.25), tone([0.15, 0, 0.5], [1, 0.6, 0.95], 0.5), saturate(1.5)),
  rich: inTurn(contrast(1.2), saturate(1.7)),
  cold: inTurn(tint(0.82, 0.98, 1.2), contrast(1.1), saturate(0.85)),
  faded: inTurn(saturate(0.55), contrast(0.7), tint(1.04, 1, 1.02)),
}
