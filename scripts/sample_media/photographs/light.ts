/** The renderer of the sample album's photographs: linear light, noise functions, and a camera. */

export type Colour = readonly [red: number, green: number, blue: number]
export type Point = readonly [x: number, y: number, z: number]

/**
 * The light that arrives at a place of the picture. Upwards and to the right from the middle, in
 * heights of the picture: y runs from -0.5 to 0.5.
 */
export type Scene = (x: number, y: number, seconds: number) => Colour

/** Takes a picture as raw RGB. */
export function photograph(
  scene: Scene,
  [width, height]: readonly [number, number],
  seconds = 0,
  grain = 0.018,
) {
  const pixels = Buffer.alloc(width * height * 3)
  let place = 0
  for (let row = 0; row < height; row += 1) {
    for (let column = 0; column < width; column += 1) {
      const x = (column + 0.5 - width / 2) / height
      const y = 0.5 - (row + 0.5) / height
      const dust = (scatter(column + seconds * 977, row) - 0.5) * grain
      const edge = 1 - 0.28 * (x * x + y * y)
      for (const light of scene(x, y, seconds)) {
        pixels[place] = 255 * Math.min(1, Math.max(0, (light * edge) ** 0.4545 + dust))
        place += 1
      }
    }
  }
  return pixels
}

const paints = new Map<string, Colour>()

/** An sRGB colour as linear light. */
export function paint(code: string): Colour {
  const known = paints.get(code)
  if (known) return known
  const part = (start: number) => (Number.parseInt(code.slice(start, start + 2), 16) / 255) ** 2.2
  const colour: Colour = [part(1), part(3), part(5)]
  paints.set(code, colour)
  return colour
}

export function blend(from: Colour, to: Colour, part: number): Colour {
  const share = clamp(part)
  return [
    from[0] + (to[0] - from[0]) * share,
    from[1] + (to[1] - from[1]) * share,
    from[2] + (to[2] - from[2]) * share,
  ]
}

export function add(colour: Colour, light: Colour, strength: number): Colour {
  return [
    colour[0] + light[0] * strength,
    colour[1] + light[1] * strength,
    colour[2] + light[2] * strength,
  ]
}

export function clamp(value: number) {
  return Math.min(1, Math.max(0, value))
}

export function smooth(from: number, to: number, value: number) {
  const part = clamp((value - from) / (to - from))
  return part * part * (3 - 2 * part)
}

/** A hash of the place between 0 and 1: white noise that is always the same. */
export function scatter(x: number, y: number) {
  let hash =
    Math.imul(Math.floor(x) ^ 0x9e3779b9, 0x85ebca6b) ^ Math.imul(Math.floor(y), 0xc2b2ae35)
  hash = Math.imul(hash ^ (hash >>> 15), 0x2c1b3c6d)
  hash = Math.imul(hash ^ (hash >>> 12), 0x297a2d39)
  return ((hash ^ (hash >>> 15)) >>> 0) / 2 ** 32
}

/** Value noise: soft hills between 0 and 1. */
export function hills(x: number, y: number) {
  const left = Math.floor(x)
  const low = Math.floor(y)
  const across = x - left
  const up = y - low
  const u = across * across * (3 - 2 * across)
  const v = up * up * (3 - 2 * up)
  const below = scatter(left, low) * (1 - u) + scatter(left + 1, low) * u
  const above = scatter(left, low + 1) * (1 - u) + scatter(left + 1, low + 1) * u
  return below * (1 - v) + above * v
}

/** Math.hypot, but quick. */
export function distance(x: number, y: number) {
  return Math.sqrt(x * x + y * y)
}

/** Fractal noise: hills with smaller hills on them, for clouds, rocks, wood. */
export function rough(x: number, y: number, layers = 5) {
  let sum = 0
  let strength = 0.5
  let size = 1
  for (let layer = 0; layer < layers; layer += 1) {
    sum += strength * hills(x * size + layer * 17.3, y * size - layer * 9.1)
    strength /= 2
    size *= 2.03
  }
  return sum
}
