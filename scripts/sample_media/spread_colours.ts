/** Colours for what cannot be seen. */

/** Fainter pixels have too few shades left to tell their colour. */
const faintest = 32

/**
 * Gives the pixels that nobody sees the colour of the nearest one that is seen. Films store colours
 * more coarsely than their masks: without this, black would show along every edge.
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
