/** Colours for transparent pixels, against dark fringes. */

/** The alpha below which a pixel has too few shades left to tell its colour. */
const faintest = 32

/**
 * Gives transparent pixels the colour of the nearest opaque one. Videos store colours at a lower
 * resolution than their masks (chroma subsampling): without this, black would show along every
 * edge.
 */
export function spreadColours(rgba: Buffer, width: number): void {
  const count = rgba.length / 4
  const sources = new Uint32Array(count)
  const distances = new Uint16Array(count).fill(0xffff)
  for (let pixel = 0; pixel < count; pixel++) {
    if ((rgba[pixel * 4 + 3] ?? 0) < faintest) continue
    sources[pixel] = pixel
    distances[pixel] = 0
  }
  const takeFrom = (pixel: number, neighbour: number) => {
    const distance = (distances[neighbour] ?? 0xffff) + 1
    if (distance >= (distances[pixel] ?? 0)) return
    distances[pixel] = distance
    sources[pixel] = sources[neighbour] ?? 0
  }
  for (let pixel = 0; pixel < count; pixel++) {
    if (pixel % width > 0) takeFrom(pixel, pixel - 1)
    takeFrom(pixel, pixel - width)
  }
  for (let pixel = count - 1; pixel >= 0; pixel--) {
    if (pixel % width < width - 1) takeFrom(pixel, pixel + 1)
    takeFrom(pixel, pixel + width)
    const source = sources[pixel] ?? 0
    if (distances[pixel]) rgba.copy(rgba, pixel * 4, source * 4, source * 4 + 3)
  }
}
