/**
 * The tools of colour grading: white balance, contrast, gamma, split toning. They work in Oklab, a
 * perceptually uniform colour space: `light` goes from 0 to 1, `a` from green to red, `b` from blue
 * to yellow.
 */

import type { Colour } from './photograph.ts'

interface Shade {
  readonly light: number
  readonly a: number
  readonly b: number
}

type Step = (shade: Shade) => Shade

const between = (value: number, low: number, high: number) => Math.min(high, Math.max(low, value))
const smooth = (value: number) => {
  const share = between(value, 0, 1)
  return share * share * (3 - 2 * share)
}

/** Does one step after the other to a colour. */
export function grade(...steps: readonly Step[]): (colour: Colour) => Colour {
  return (colour) => fromShade(steps.reduce((shade, step) => step(shade), toShade(colour)))
}

/** Gamma: lifts the midtones above 1. Black and white stay, and with them the colour of skin. */
export const brighten =
  (amount: number): Step =>
  ({ light, a, b }) => ({ light: between(light, 0, 1) ** (1 / amount), a, b })

/** The white balance: warmer above 0, cooler below; then towards red, or green. */
export const balance =
  (warmth: number, redness = 0): Step =>
  ({ light, a, b }) => ({ light, a: a + redness * light, b: b + warmth * light })

interface FilmCurve {
  /** Contrast: an S-curve above 1, which rolls off at the ends instead of clipping. */
  readonly contrast?: number
  /** The black and white points; from 0 and 1 on the picture looks printed on matt paper. */
  readonly black?: number
  readonly white?: number
}

const kMiddle = 0.58

export const develop =
  ({ contrast = 1, black = 0, white = 1 }: FilmCurve): Step =>
  ({ light, a, b }) => {
    const value = between(light, 0, 1)
    const curved =
      value < kMiddle
        ? kMiddle * (value / kMiddle) ** contrast
        : 1 - (1 - kMiddle) * ((1 - value) / (1 - kMiddle)) ** contrast
    const developed = black + (white - black) * curved
    const strength = value > 0 ? Math.min(developed / value, 1.4) : 1
    return { light: developed, a: a * strength, b: b * strength }
  }

/** Vibrance: pale colours change most, so that strong ones do not clip. */
export const enrich =
  (amount: number): Step =>
  ({ light, a, b }) => {
    const paleness = 1 - smooth(Math.hypot(a, b) / 0.28)
    const times = 1 + (amount - 1) * (amount < 1 ? 1 : 0.35 + 0.65 * paleness)
    return { light, a: a * times, b: b * times }
  }

/**
 * Split toning: shadows take on one hue, highlights another. Hues in degrees: 30 red, 90 yellow,
 * 200 cyan.
 */
export const splitTone =
  (dark: readonly [hue: number, amount: number], bright: readonly [hue: number, amount: number]) =>
  ({ light, a, b }: Shade): Shade => {
    const share = smooth((light - 0.2) / 0.6)
    const tones = [
      [dark, (1 - share) * smooth(light / 0.15)],
      [bright, share * (1 - 0.4 * smooth((light - 0.8) / 0.2))],
    ] as const
    return tones.reduce(
      (shade, [[hue, amount], weight]) => ({
        light,
        a: shade.a + Math.cos((hue * Math.PI) / 180) * amount * weight,
        b: shade.b + Math.sin((hue * Math.PI) / 180) * amount * weight,
      }),
      { light, a, b },
    )
  }

interface HueChange {
  /** Degrees. */
  readonly turn?: number
  readonly strength?: number
  readonly light?: number
}

/** Changes what lies around one hue, and leaves greys alone. */
export const adjustHue =
  (
    hue: number,
    width: number,
    { turn = 0, strength = 1, light: brightness = 0 }: HueChange,
  ): Step =>
  ({ light, a, b }) => {
    const own = Math.atan2(b, a)
    const colourfulness = Math.hypot(a, b)
    const distance = Math.abs((((((own * 180) / Math.PI - hue) % 360) + 540) % 360) - 180)
    const share = smooth(1 - distance / width) * smooth(colourfulness / 0.06)
    const turned = own + (turn * share * Math.PI) / 180
    const changed = colourfulness * (1 + (strength - 1) * share)
    return {
      light: light + brightness * share,
      a: Math.cos(turned) * changed,
      b: Math.sin(turned) * changed,
    }
  }

const linear = (part: number) => (part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4)
const encoded = (part: number) =>
  part <= 0.0031308 ? part * 12.92 : 1.055 * part ** (1 / 2.4) - 0.055

function toShade(colour: Colour): Shade {
  const [red, green, blue] = colour.map(linear) as Colour
  const long = Math.cbrt(0.4122214708 * red + 0.5363325363 * green + 0.0514459929 * blue)
  const middle = Math.cbrt(0.2119034982 * red + 0.6806995451 * green + 0.1073969566 * blue)
  const short = Math.cbrt(0.0883024619 * red + 0.2817188376 * green + 0.6299787005 * blue)
  return {
    light: 0.2104542553 * long + 0.793617785 * middle - 0.0040720468 * short,
    a: 1.9779984951 * long - 2.428592205 * middle + 0.4505937099 * short,
    b: 0.0259040371 * long + 0.7827717662 * middle - 0.808675766 * short,
  }
}

/** Gamut mapping: a colour that no screen can show becomes paler, not darker. */
function fromShade({ light, a, b }: Shade): Colour {
  const brightness = between(light, 0, 1)
  let [shown, tooStrong] = [0, 1]
  if (isShown(toLight(brightness, a, b))) shown = 1
  else {
    for (let step = 0; step < 12; step += 1) {
      const half = (shown + tooStrong) / 2
      if (isShown(toLight(brightness, a * half, b * half))) shown = half
      else tooStrong = half
    }
  }
  return toLight(brightness, a * shown, b * shown).map((part) =>
    encoded(between(part, 0, 1)),
  ) as Colour
}

const isShown = (colour: Colour) => colour.every((part) => part > -0.0005 && part < 1.0005)

function toLight(light: number, a: number, b: number): Colour {
  const long = (light + 0.3963377774 * a + 0.2158037573 * b) ** 3
  const middle = (light - 0.1055613458 * a - 0.0638541728 * b) ** 3
  const short = (light - 0.0894841775 * a - 1.291485548 * b) ** 3
  return [
    4.0767416621 * long - 3.3077115913 * middle + 0.2309699292 * short,
    -1.2684380046 * long + 2.6097574011 * middle - 0.3413193965 * short,
    -0.0041960863 * long - 0.7034186147 * middle + 1.707614701 * short,
  ]
}
