/** Views in which something moves slowly: leaves, snow, northern lights, the sun. */

import {
  add,
  blend,
  type Colour,
  distance,
  hills,
  paint,
  rough,
  type Scene,
  scatter,
  smooth,
} from './light.ts'

/** The red wall of an old palace, with the shadows of bamboo. */
export const palaceWall: Scene = (x, y, seconds) => {
  // One sway moves stalks and leaves alike, so the shadows stay together as a plant.
  const sway = 0.012 * Math.sin(seconds * 2.1) + 0.006 * Math.sin(seconds * 3.7 + x * 4)
  const [leafX, leafY] = [x + sway * (0.6 + y), y + sway * 0.5]
  // Shadow of a stalk: 1 on its curved centre line and 0 from the given thickness outwards.
  const stalk = (foot: number, lean: number, thick: number) =>
    smooth(thick, thick * 0.5, Math.abs(leafX - foot - lean * leafY - 0.12 * leafY * leafY))
  const stalks = Math.max(
    stalk(-0.2, 0.16, 0.012),
    stalk(-0.08, 0.3, 0.008),
    stalk(0.3, -0.1, 0.01),
  )
  // Taking the larger value keeps crossing shadows from darkening twice. The factor 0.66 leaves
  // some light even in full shadow.
  const shade = 0.66 * Math.max(stalks, leafShadow(leafX, leafY))
  const plaster = 0.74 + 0.3 * rough(x * 5, y * 5 + 3, 6) + 0.12 * rough(x * 60, y * 42, 2)
  const faded = blend(paint('#B5342A'), paint('#C9503A'), rough(x * 2 + 8, y * 1.4, 4))
  if (y < -0.4) {
    // Adding 9 keeps the remainder positive left of the middle; joints come every 0.34.
    const joint = smooth(0.004, 0.001, Math.abs(((x + 9) % 0.34) - 0.17))
    const stone = blend(paint('#B9B2A6'), paint('#6E675E'), joint + smooth(-0.408, -0.4, y))
    return dim(stone, (0.6 + 0.5 * rough(x * 9, y * 22, 5)) * (1 - shade * 0.6))
  }
  return dim(faded, plaster * (1 - shade))
}

/** Narrow leaves that hang in all directions, thick above and few below. */
function leafShadow(x: number, y: number) {
  const cell = 0.085
  let shadow = 0
  // Visits the cell of the point and its eight neighbours, because a leaf can reach out of its own
  // cell. Index 5 means one column to the right in the same row. A larger leaf than the cell of
  // 0.085 would need more neighbours.
  for (let index = 0; index < 9; index += 1) {
    const column = Math.floor(x / cell) + (index % 3) - 1
    const row = Math.floor(y / cell) + Math.floor(index / 3) - 1
    // Thins the leaves downwards. With a hill value of 0.5, row 5 keeps a leaf when its hash is at
    // most 0.77, row -5 only up to 0.13.
    const crown = hills(column * 0.3 + 4, row * 0.3 + 2) + row * cell * 0.5
    if (scatter(column, row) > crown * 1.5 - 0.3) continue
    const aside = x - (column + scatter(column + 50, row)) * cell
    const up = y - (row + scatter(column, row + 50)) * cell
    const turn = -1.2 + 1.9 * (scatter(column + 9, row + 9) - 0.5)
    const along = (aside * Math.cos(turn) + up * Math.sin(turn)) / 0.082
    const across = (up * Math.cos(turn) - aside * Math.sin(turn)) / 0.0105
    // The outline is where the width equals 1 minus the square of the length, which gives a blade
    // with pointed ends.
    shadow = Math.max(shadow, smooth(0.25, -0.15, Math.abs(across) - (1 - along * along)))
  }
  return shadow
}

/**
 * A light above 1 brightens; nothing is clamped here, since the camera does that at the end.
 */
const dim = ([red, green, blue]: Colour, light: number): Colour => [
  red * light,
  green * light,
  blue * light,
]

/** A hut among firs, while it snows. */
export const snowyHut: Scene = (x, y, seconds) => {
  let view = blend(paint('#8FA6C9'), paint('#2C3F66'), smooth(-0.15, 0.5, y))
  // The index serves as depth: 0 is the farthest and palest row, and each later row is larger,
  // lower and painted over it.
  for (const [depth, colour] of [paint('#5F7899'), paint('#3A5272'), paint('#1B2E45')].entries()) {
    const [width, foot] = [0.1 + depth * 0.05, -0.02 - depth * 0.07]
    // Two sets of trees, half a width apart, so one fills the gaps of the other.
    for (const side of [0, 0.5]) {
      const tree = Math.floor(x / width + side)
      const middle = (tree + 0.5 - side + 0.4 * (scatter(tree, depth) - 0.5)) * width
      const height = width * (1.9 + 1.5 * scatter(tree, depth + 9))
      const up = (y - foot) / height
      // The nearest row leaves a clearing around 0.03, where the hut stands.
      if (up < 0 || up > 1 || (depth === 2 && Math.abs(middle - 0.03) < 0.2)) continue
      // Seven tiers of twigs: the remainder runs from 0 to 1 in each, narrowing it from full width
      // to 0.72 before the next tier juts out again. Snow lies on the upper part of each tier.
      const twigs = (1 - up) * (0.72 + 0.28 * (1 - ((up * 7) % 1)))
      const edge = width * 0.46 * twigs - Math.abs(x - middle)
      const snow = smooth(0.5, 0.95, (up * 7) % 1) * 0.5 * hills(x * 40, y * 30)
      view = blend(view, blend(colour, paint('#DCE6F2'), snow), smooth(0, 0.003, edge))
    }
  }
  const ground = -0.14 + 0.05 * (hills(x * 2.2 + 3, 1) - 0.5)
  const glow = Math.exp(-(((x - 0.01) / 0.17) ** 2) - ((y + 0.22) / 0.07) ** 2)
  if (y < ground) {
    const drift = rough(x * 3, y * 9, 4)
    view = blend(paint('#7F97BD'), paint('#D9E4F2'), 0.3 + drift - (ground - y) * 0.8)
    view = add(view, paint('#FFB65C'), 0.5 * glow)
  }
  // The shift puts the hut's origin at the middle of its foot. It is painted after the ground, and
  // before the flakes that fall in front of it.
  view = hut(x - 0.03, y + 0.19, view)
  // Larger cells mean nearer snow, which falls faster: 0.075 a second in the first layer, 0.285 in
  // the last.
  for (const [layer, size] of [0.05, 0.075, 0.12, 0.19].entries()) {
    const fall = y + seconds * size * 1.5
    const drift = x + 0.02 * Math.sin(seconds * 0.8 + layer * 2 + y * 5) + seconds * size * 0.2
    const [column, row] = [Math.floor(drift / size), Math.floor(fall / size)]
    // In units of the cell. A flake's radius is below 0.1 and its middle stays between 0.15 and
    // 0.85, so no flake is cut at a cell's border.
    const flake = 0.05 + 0.05 * scatter(column + layer * 71, row)
    const away = distance(
      drift / size - column - 0.15 - 0.7 * scatter(column, row + layer * 37),
      fall / size - row - 0.15 - 0.7 * scatter(column + 99, row + layer * 53),
    )
    view = blend(view, paint('#F6FAFF'), smooth(flake, flake * 0.4, away) * (0.9 - layer * 0.12))
  }
  return view
}

function hut(x: number, y: number, behind: Colour): Colour {
  // The roof line falls from 0.2 in the middle to both sides. The 0.018 above it is snow, which
  // reaches out to 0.17, while the walls end at 0.13.
  const roof = 0.2 - Math.abs(x) * 0.72
  if (y < 0 || y > roof + 0.018 || Math.abs(x) > 0.17) return behind
  if (y > roof && y > 0.07) return paint('#E9F0F8')
  if (Math.abs(x) > 0.13) return behind
  // Folding x twice gives two windows, at -0.06 and 0.06, from one test. The values are distances
  // from a pane's middle, so the thin frame forms a cross.
  const [paneX, paneY] = [Math.abs(Math.abs(x) - 0.06), Math.abs(y - 0.055)]
  if (paneX < 0.024 && paneY < 0.024) {
    const frame = Math.min(paneX, paneY) < 0.002
    return frame ? paint('#3A2417') : paint('#FFC766')
  }
  const board = smooth(0.003, 0.001, (y + 1) % 0.02)
  return blend(paint('#5B3A26'), paint('#2A1910'), board + 0.3 * rough(x * 20, y * 90, 2))
}

/** Northern lights over a lake. */
export const northernLights: Scene = (x, y, seconds) => {
  const shore = -0.2
  if (y > shore) return northernSky(x, y - shore, seconds)
  const depth = shore - y
  const wave = (hills(x * 14 + seconds * 0.3, depth * 160 - seconds * 0.9) - 0.5) * 0.05
  // The wave stays within 0.025, so the mirrored height is 1.05 to 1.25 times the depth and
  // doesn't drop below the shore.
  const mirrored = northernSky(x + wave * 0.4, depth * 1.15 + wave * depth * 4, seconds)
  return blend(dim(mirrored, 0.62), paint('#050B16'), smooth(0, 0.4, depth) * 0.6)
}

function northernSky(x: number, height: number, seconds: number): Colour {
  // At least 0.011, so the hills can't vanish and the ramp below has a width to divide by.
  const ridge = 0.05 + 0.13 * (rough(x * 2.6 + 6, 2, 6) - 0.3)
  if (height < ridge) {
    return blend(paint('#0E1B2B'), paint('#04080F'), smooth(0, ridge, height))
  }
  let sky = blend(paint('#12344A'), paint('#050A1E'), height * 1.7)
  const [column, row] = [Math.floor(x * 90), Math.floor(height * 90)]
  const star = distance(x * 90 - column - 0.5, height * 90 - row - 0.5)
  sky = add(sky, paint('#EAF2FF'), scatter(column, row) ** 40 * smooth(0.16, 0.05, star) * 1.5)
  for (const [curtain, strength] of [1, 0.7, 0.45].entries()) {
    const along = x * (1.4 + curtain * 0.5) + curtain * 5 + seconds * 0.05
    // The lower edge of a curtain wanders as time moves through the noise.
    const foot = 0.17 + curtain * 0.09 + 0.2 * (hills(along * 1.6, seconds * 0.09 + curtain) - 0.5)
    const up = height - foot
    if (up < -0.07) continue
    const rays = 0.35 + 0.65 * rough(along * 9 + seconds * 0.16, curtain + seconds * 0.12, 3)
    // Sharp below and soft above: the light sets in within 0.1 and then fades upwards, to about a
    // quarter at 0.2. The colour goes from green to violet at about 0.31.
    const light = smooth(-0.07, 0.03, up) * Math.exp(-Math.max(0, up) * 6.5) * rays * strength
    sky = add(sky, blend(paint('#3DF5A0'), paint('#9A4DFF'), up * 3.2), light)
  }
  return sky
}

/**
 * The length that one whole dusk takes. The other moments follow from it: the stars begin at 0.6,
 * after 115 seconds, and the lamp goes on from 0.55, after 106.
 */
const nightfallSeconds = 192

/** The sun goes down behind the hills within three minutes, and the stars come out. */
export const nightfall: Scene = (x, y, seconds) => {
  const dusk = seconds / nightfallSeconds
  const sunHeight = 0.34 - dusk * 0.75
  const late = smooth(0.25, 0.85, dusk)
  const low = blend(blend(paint('#FFE3A3'), paint('#FF8F5A'), dusk * 2.4), paint('#2B2F5C'), late)
  const high = blend(blend(paint('#6FB1E4'), paint('#6D6FB5'), dusk * 2), paint('#070B20'), late)
  let view = blend(low, high, (y + 0.15) * 1.7)
  const away = distance(x - 0.15 - dusk * 0.12, y - sunHeight)
  view = add(view, paint('#FFB45E'), 0.7 * Math.exp(-away * 5) * (1 - late))
  // The disc is painted before the hills, so they cover it as it sinks.
  view = add(view, paint('#FFF3D0'), 3 * smooth(0.05, 0.043, away))
  const [column, row] = [Math.floor(x * 45), Math.floor(y * 45)]
  const star = distance(x * 45 - column - 0.5, y * 45 - row - 0.5)
  const shine = scatter(column, row) ** 22 * smooth(0.1, 0.04, star)
  view = add(view, paint('#FFFFFF'), shine * smooth(0.6, 0.95, dusk))
  for (const hill of [0, 1, 2, 3]) {
    const crest =
      -0.03 - hill * 0.11 + 0.16 * (rough(x * (1.1 + hill * 0.4) + hill * 13, 1, 4) - 0.5)
    const day = blend(paint('#9DB0A0'), paint('#2E4A30'), hill / 3)
    // Far hills take up more of the sky's low colour, 0.35 against 0.05 for the nearest, and night
    // darkens them all.
    const colour = blend(blend(day, low, 0.35 - hill * 0.1), paint('#05070F'), late * 0.93)
    view = blend(view, colour, smooth(0, 0.004, crest - y))
  }
  const lamp = distance(x + 0.32, (y + 0.31) * 1.3)
  const lit = smooth(0.55, 0.57, dusk)
  return add(
    view,
    paint('#FFC25E'),
    lit * (2 * smooth(0.006, 0.003, lamp) + 0.2 * Math.exp(-lamp * 40)),
  )
}
