/** Views that somebody would photograph on a journey. */

import {
  add,
  blend,
  type Colour,
  clamp,
  distance,
  hills,
  paint,
  rough,
  type Scene,
  scatter,
  smooth,
} from './light.ts'

/**
 * Shared by the sky and its reflection in the sea, so the two agree. The colours are linear light,
 * turned from sRGB once at load.
 */
const evening = {
  high: paint('#34507E'),
  middle: paint('#D9826B'),
  low: paint('#FFC27A'),
  cloud: paint('#7A4A5E'),
  rim: paint('#FFB070'),
  sun: paint('#FFE9B8'),
  water: paint('#16283F'),
}

/** The sun goes down over the sea. */
export const sunsetSea: Scene = (x, y, seconds) => {
  const horizon = -0.06
  const sunX = 0.12
  if (y > horizon) return eveningSky(x, y - horizon, sunX, seconds)
  // Perspective for the water: the factor is 8.75 at the horizon and about 0.08 at the bottom
  // edge, so waves crowd together in the distance. The 0.004 keeps the division finite at the
  // horizon itself.
  const depth = 0.035 / (horizon - y + 0.004)
  const wave =
    rough(x * depth * 9 + seconds * 0.25, depth * 26 + seconds * 0.9, 4) +
    0.4 * hills(x * depth * 40 - seconds * 0.5, depth * 90 + seconds * 2.2)
  // Subtracting 0.62, near the middle of the wave's values, lets the tilt go both ways. It grows
  // towards the viewer.
  const tilt = (wave - 0.62) * (0.16 + 0.25 * (horizon - y))
  // The absolute values keep the mirrored height at or above zero, so the reflection doesn't
  // sample the sky below its own horizon.
  const mirrored = eveningSky(
    x + tilt * 0.5,
    Math.abs(horizon - y) * 0.9 + Math.abs(tilt),
    sunX,
    seconds,
  )
  // The sun's path is 0.05 wide at the horizon and widens with nearness. Where smooth gets its
  // larger edge first, as in the last factor, it falls instead of rising: full light down to 0.1
  // below the horizon, none from 0.34.
  const glitter =
    smooth(0.7, 0.98, wave) *
    Math.exp(-(((x - sunX) / (0.05 + (horizon - y) * 0.5)) ** 2)) *
    2.6 *
    smooth(0.34, 0.1, horizon - y)
  const sea = blend(mirrored, evening.water, 0.42 + 0.5 * smooth(0, 0.45, horizon - y))
  return add(sea, evening.sun, glitter)
}

/**
 * Height counts from the horizon, not from the middle of the picture. The order matters: clouds go
 * over the gradient, then the glow and the sun's disc are added over the clouds.
 */
function eveningSky(x: number, height: number, sunX: number, seconds: number): Colour {
  const glow = distance(x - sunX, height - 0.07)
  // blend clamps its share, so these ramps end by themselves: the middle colour is reached at
  // height 0.22 and the high one at about 0.45.
  let sky = blend(evening.low, evening.middle, height * 4.5)
  sky = blend(sky, evening.high, (height - 0.12) * 3)
  const cloud = smooth(0.5, 0.72, rough(x * 1.7 + seconds * 0.012, height * 6 + 3, 5))
  const lit = blend(evening.cloud, evening.rim, 1.2 - glow * 1.9)
  sky = blend(sky, lit, cloud * 0.8 * smooth(0.02, 0.14, height))
  sky = add(sky, evening.sun, 0.55 * Math.exp(-glow * 7))
  return add(sky, evening.sun, 3 * smooth(0.052, 0.046, glow))
}

const mist = { sky: paint('#F3E3D3'), far: paint('#C9D3DA'), near: paint('#1D3A40') }

/** Range behind range, each paler than the one before it. */
export const mistyMountains: Scene = (x, y) => {
  let view = blend(mist.sky, paint('#9FB9CC'), smooth(0, 0.5, y))
  view = add(view, paint('#FFE2B8'), 0.5 * Math.exp(-9 * distance(x + 0.12, y - 0.24)))
  // Painted from the farthest range to the nearest, so each covers those behind it.
  for (let range = 0; range < 6; range += 1) {
    const part = range / 5
    const size = 2.4 + range * 0.9
    const crest =
      0.2 -
      part * 0.54 +
      (rough(x * size + range * 31, range * 7.7, 6) - 0.5) * (0.42 - part * 0.14)
    const under = crest - y
    if (under < 0) continue
    const trees = range > 3 ? (hills(x * 210, y * 60) - 0.5) * 0.25 : 0
    const rock = 0.86 + 0.3 * rough(x * 16, y * 24 + range, 4) + trees
    const stone = blend(mist.far, mist.near, part ** 0.8)
    const lit: Colour = [stone[0] * rock, stone[1] * rock, stone[2] * rock]
    // The inner blend softens the crest over 0.002. The outer one lets mist gather below it, up to
    // 0.62 on the farthest range but only 0.19 on the nearest.
    view = blend(
      blend(view, lit, smooth(0, 0.002, under)),
      mist.sky,
      smooth(0.02, 0.3, under) * 0.62 * (1 - part * 0.7),
    )
  }
  return view
}

const sand = {
  light: paint('#F2B878'),
  dark: paint('#8A4B2E'),
  sky: paint('#5F9BD1'),
  haze: paint('#F4DCC0'),
}

/** Dunes under a clear sky, with the light from the left. */
export const dunes: Scene = (x, y) => {
  let view = blend(sand.haze, sand.sky, smooth(0.02, 0.5, y))
  for (let dune = 0; dune < 4; dune += 1) {
    // The crest's height is a function because the shading below samples it at other places than
    // x.
    const shape = (at: number) =>
      0.12 -
      dune * 0.15 +
      0.2 * (hills(at * (1.3 + dune * 0.25) + dune * 5.3, dune) - 0.5) +
      0.045 * (hills(at * 4.1 + dune * 11, 4) - 0.5)
    const crest = shape(x)
    const under = crest - y
    if (under < 0) continue
    // Looking further left the deeper the point lies makes light and shade run slantwise down the
    // dune. A crest that rises to the right faces the light, so a positive slope brightens.
    const side = x - under * 1.1
    const slope = (shape(side + 0.03) - shape(side - 0.03)) / 0.06
    const bend = under * (1.6 + dune * 0.5)
    const ripple = 0.06 * Math.sin((y * 150 + 16 * rough(x * 4, y * 9, 3)) * (1.6 - dune * 0.25))
    const lit = clamp(
      0.6 +
        slope * 1.5 -
        bend * 0.5 +
        ripple * smooth(0, 0.06, under) +
        0.12 * rough(x * 7, y * 22, 3),
    )
    const colour = blend(sand.dark, sand.light, lit)
    // The share of haze falls from 0.5 to 0.33 and 0.16; for the nearest dune it is -0.01, which
    // blend clamps to none.
    view = blend(view, blend(colour, sand.haze, 0.5 - dune * 0.17), smooth(0, 0.0025, under))
  }
  return view
}

const lampColours = ['#FFB35C', '#FFC98A', '#FF6B4C', '#FFD9A0', '#7FD0FF', '#FF9A4D'].map(paint)
/**
 * Built once from hashes, so the city is the same in each frame and run. Squaring the hash favours
 * small lamps and places near 0.14; every fifth lamp may rise up to 0.2 higher.
 */
const lamps = Array.from({ length: 150 }, (_, index) => ({
  x: scatter(index, 1) * 1.5 - 0.75,
  y: 0.14 - scatter(index, 2) ** 2 * 0.3 + (index % 5 === 0 ? 0.2 * scatter(index, 5) : 0),
  size: 0.014 + 0.034 * scatter(index, 3) ** 2,
  colour: lampColours[index % lampColours.length] ?? lampColours[0],
  pulse: scatter(index, 4),
}))

/** A city out of focus, and its lights on the river. */
export const cityLights: Scene = (x, y, seconds) => {
  const river = -0.19
  const wet = y < river
  // Below the waterline the height is mirrored: y of -0.3 lies 0.11 under the river's edge and
  // reads the city at -0.08, 0.11 above it.
  const height = wet ? 2 * river - y : y
  // scatter floors its input, so the skyline stays level for a ninth of a unit at a time, which
  // makes separate towers.
  const towers = 0.16 + 0.2 * scatter(x * 9 + 40, 6) * smooth(0.5, 0.2, Math.abs(x))
  const haze = Math.exp(-(((height - 0.02) / 0.2) ** 2))
  let view = add(
    blend(paint('#2B2148'), paint('#070B1C'), 0.4 + height * 1.6),
    paint('#8A4F7D'),
    0.4 * haze,
  )
  view = blend(view, paint('#0D0C1F'), 0.55 * smooth(towers + 0.02, towers - 0.02, height))
  for (const { x: lampX, y: lampY, size, colour, pulse } of lamps) {
    const up = height - lampY
    // Larger lights drift faster, which makes them seem nearer.
    const aside = x - lampX - seconds * 0.3 * size
    if (wet) {
      // Ripples draw each light out into a trembling streak.
      if (Math.abs(up) > 0.22 || Math.abs(aside) > 0.1) continue
      // Lamps too far off to matter were skipped just before: at a height difference of 0.22 the
      // streak has already faded to about 0.0025.
      const ripple = aside + 0.006 * Math.sin(y * 260 + seconds * 4 + pulse * 9)
      const streak = Math.exp(-((ripple / size) ** 2) * 2 - (up / 0.09) ** 2)
      if (colour) view = add(view, colour, 0.3 * streak)
      continue
    }
    const away = distance(aside, up) / size
    if (away > 1 || !colour) continue
    // An unfocused light is brighter towards its rim: 0.6 in the middle, about 0.86 at nine tenths
    // of the radius, then a soft edge.
    const disc = smooth(1, 0.9, away) * (0.6 + 0.4 * away ** 4)
    const beat = 0.8 + 0.2 * Math.sin(seconds * (1 + pulse * 3) + pulse * 20)
    view = add(view, colour, disc * beat * (0.3 + 0.012 / size))
  }
  return view
}

/** Clouds that hurry over a field, as on a film that runs too fast. */
export const hurryingClouds: Scene = (x, y, seconds) => {
  const edge = -0.26 + 0.05 * (rough(x * 2.5 + 4, 3, 5) - 0.5)
  if (y < edge) {
    const wind = rough(x * 9 + seconds * 1.4, y * 30, 4)
    const shade = smooth(0.35, 0.7, rough(x * 1.5 + seconds * 0.5, y * 4, 3))
    return blend(paint('#2E5A22'), paint('#A9C24E'), 0.2 + 0.5 * wind + 0.25 * shade)
  }
  // The clouds lie on a flat ceiling seen in perspective. The field has returned before this line,
  // and its edge stays above -0.29, so the divisor remains positive.
  const depth = 0.5 / (y + 0.42)
  const cloud = rough(x * depth * 2.4 + seconds * 0.22, depth * 3.6 + seconds * 0.12, 6)
  // The same cloud pattern read a little aside. Where it is dense, the puff turns grey. The time
  // terms must match those of cloud, or the shading would slide away from the shapes.
  const above = rough(
    x * depth * 2.4 + seconds * 0.22 + 0.07,
    depth * 3.6 + seconds * 0.12 - 0.12,
    4,
  )
  const sky = blend(paint('#BFE0F5'), paint('#2F78C8'), (y + 0.26) * 1.35)
  const puff = blend(paint('#FFFFFF'), paint('#A9B8CC'), smooth(0.42, 0.72, above))
  return blend(sky, puff, smooth(0.46, 0.62, cloud) * smooth(-0.28, -0.12, y))
}

/** A tent under the stars. */
export const nightCamp: Scene = (x, y) => {
  // Axes turned to run along and across the Milky Way.
  const along = x * 0.55 + y * 0.83
  const across = x * 0.83 - y * 0.55
  const milk = Math.exp(-(((across + 0.05 + 0.1 * (rough(along * 3, 2, 3) - 0.5)) / 0.13) ** 2))
  const dust = rough(x * 7 + 3, y * 7, 5)
  let view = blend(paint('#2A3C66'), paint('#060B1F'), smooth(-0.3, 0.45, y))
  view = add(view, paint('#8F8FD0'), 0.42 * milk * smooth(0.3, 0.75, dust))
  view = add(view, paint('#E8A6A0'), 0.16 * milk * smooth(0.45, 0.8, rough(x * 9, y * 9 + 8, 4)))
  // One possible star for each cell. Its place stays between 0.2 and 0.8 of the cell, so only the
  // point's own cell is looked up.
  const [cellX, cellY] = [Math.floor(x * 150), Math.floor(y * 150)]
  const starX = (cellX + 0.2 + 0.6 * scatter(cellX, cellY + 500)) / 150
  const starY = (cellY + 0.2 + 0.6 * scatter(cellX + 500, cellY)) / 150
  // The high power leaves few bright stars. Within the Milky Way it drops from 34 to 18, so a hash
  // of 0.9 gives 0.15 instead of 0.03.
  const bright = scatter(cellX, cellY) ** (34 - 16 * milk)
  view = add(
    view,
    paint('#FFF6E8'),
    6 * bright * Math.exp(-(((distance(x - starX, y - starY) * 900) / (0.8 + bright)) ** 2)),
  )
  const ridge = -0.2 + 0.14 * (rough(x * 3 + 9, 1, 6) - 0.5)
  const ground = -0.33 + 0.03 * (rough(x * 4, 5, 5) - 0.5)
  // Ridge and ground replace the view outright, so no star shines through them; the tent comes
  // last and covers both.
  if (y < ridge) view = paint('#0A1224')
  if (y < ground) {
    const glow = Math.exp(-(((x - 0.03) / 0.16) ** 2) - ((y + 0.35) / 0.07) ** 2)
    const grass = 0.5 + rough(x * 60, y * 25, 3)
    view = add(paint('#0B1420'), paint('#FF9A3D'), 0.3 * glow * grass)
  }
  const [side, height] = [Math.abs(x - 0.03), y + 0.355]
  // Half the tent's width: 0.115 at the foot, zero at height 0.125, with slightly bulging sides.
  const wall = 0.115 * (1 - (height / 0.125) ** 1.25)
  if (height > 0 && height < 0.125 && side < wall) {
    const seam = smooth(0.004, 0.0015, Math.abs(side - wall * 0.33))
    const lamp = Math.exp(-(((x - 0.03) / 0.07) ** 2) - ((height - 0.03) / 0.07) ** 2)
    view = add(blend(paint('#C9521A'), paint('#5A1F10'), seam * 0.6), paint('#FFC36B'), 1.1 * lamp)
  }
  return view
}
