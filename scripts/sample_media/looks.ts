/** How the colour filters grade a picture. */

import { adjustHue, balance, brighten, develop, enrich, grade, splitTone } from './grading.ts'
import type { Colour } from './photograph.ts'

/** Hues of Oklab, in degrees. */
const skin = 55
const yellow = 100
const green = 135
const cyan = 200
const blue = 255
const violet = 305

/** By the names of their files. */
export const looks: Readonly<Record<string, (colour: Colour) => Colour>> = {
  /** Light and airy, with clear greens. */
  morning_dew: grade(
    brighten(1.3),
    balance(-0.006, -0.004),
    develop({ contrast: 0.9, black: 0.05 }),
    adjustHue(green, 50, { turn: 8, strength: 1.1, light: 0.02 }),
    splitTone([175, 0.022], [200, 0.004]),
    enrich(1.2),
  ),
  /** Fresh fruit: yellow greens, clean whites. */
  lime_soda: grade(
    brighten(1.18),
    adjustHue(green, 60, { turn: -12, strength: 1.35, light: 0.03 }),
    adjustHue(yellow, 40, { turn: 8, strength: 1.2 }),
    adjustHue(blue, 60, { turn: -16, strength: 0.85 }),
    develop({ contrast: 1.08, white: 0.98 }),
    splitTone([160, 0.022], [118, 0.032]),
    enrich(1.15),
  ),
  /** The sky turns to the colour of shallow water. */
  sea_breeze: grade(
    brighten(1.12),
    adjustHue(skin, 50, { strength: 1.4 }),
    balance(-0.018),
    adjustHue(blue, 60, { turn: -32, strength: 1.05, light: 0.03 }),
    develop({ contrast: 0.95, black: 0.04, white: 0.98 }),
    splitTone([215, 0.03], [200, 0.014]),
  ),
  /** Soft and warm, without hard shadows. */
  butter_cream: grade(
    brighten(1.3),
    balance(0.018, 0.006),
    develop({ contrast: 0.82, black: 0.08, white: 0.98 }),
    enrich(0.85),
    splitTone([60, 0.012], [85, 0.014]),
  ),
  /** A print from the seventies. */
  old_days: grade(
    balance(0.03, 0.008),
    enrich(0.55),
    develop({ contrast: 0.95, black: 0.14, white: 0.95 }),
    splitTone([40, 0.035], [88, 0.04]),
  ),
  /** Neon signs on wet streets: green shadows, red lips. */
  harbour_film: grade(
    adjustHue(skin, 50, { turn: -10, strength: 1.25 }),
    adjustHue(blue, 70, { turn: -40, strength: 0.8, light: -0.04 }),
    develop({ contrast: 1.28, black: 0.05, white: 0.97 }),
    splitTone([185, 0.045], [80, 0.03]),
  ),
  /** The hour before the sun sets. */
  golden_hour: grade(
    balance(0.034, 0.012),
    develop({ contrast: 1.08, white: 0.97 }),
    adjustHue(green, 60, { turn: -22, strength: 0.85 }),
    splitTone([330, 0.03], [75, 0.035]),
  ),
  /** Behind a red glass: dark skies, light skin. */
  silver: grade(
    adjustHue(blue, 70, { light: -0.07 }),
    adjustHue(skin, 60, { light: 0.03 }),
    enrich(0),
    develop({ contrast: 1.3, black: 0.02 }),
  ),
  /** Magenta against cyan. */
  neon_night: grade(
    adjustHue(yellow, 80, { turn: -55, strength: 0.9 }),
    adjustHue(green, 50, { turn: 50 }),
    develop({ contrast: 1.2, white: 0.95 }),
    splitTone([285, 0.07], [340, 0.05]),
    enrich(1.25),
  ),
  /** As on the cover of a magazine. */
  full_colour: grade(
    develop({ contrast: 1.3 }),
    enrich(1.5),
    adjustHue(blue, 60, { strength: 1.1, light: -0.04 }),
  ),
  /** Steel and winter light. */
  cold_steel: grade(
    adjustHue(skin, 50, { strength: 1.6 }),
    balance(-0.03),
    enrich(0.65),
    develop({ contrast: 1.2, white: 0.94 }),
    splitTone([245, 0.035], [235, 0.026]),
  ),
  /** Left in the window for a summer. */
  faded_print: grade(
    enrich(0.5),
    develop({ contrast: 0.8, black: 0.2, white: 0.94 }),
    splitTone([violet, 0.022], [cyan, 0.008]),
  ),
}
