/** Fills a frame with the film's own picture: enlarged, darkened and with a Gaussian blur. */

import type { Quad } from '#host/engine/compositor/quad.ts'
import type { Backdrop } from '#host/engine/compositor/scene.ts'
import { type ColourTable, opaque } from '#host/engine/compositor/software/colour_table.ts'
import { drawVideo, type Planes } from '#host/engine/compositor/software/draw_video.ts'
import { between, interpolate } from '#host/engine/compositor/software/interpolation.ts'
import type { Size } from '#proto/size.ts'

/** The blur is calculated at an eighth of the resolution. */
const downscale = 8
/** Radius of the blur's kernel in pixels. */
const kernelRadius = 12

/** Red, green and blue of each pixel. */
type Picture = Float32Array

/** `quad` is that of a film which covers the frame. */
export function paintBackdrop(
  film: Planes,
  { blur, darkness, quad }: Backdrop & { readonly quad: Quad },
  colours: ColourTable,
  frame: Int32Array,
  size: Size,
): void {
  // Rounded up, so that a small frame still has at least one pixel each way. A frame of 720 by
  // 1280 becomes 90 by 160.
  const width = Math.ceil(size.width / downscale)
  const height = Math.ceil(size.height / downscale)
  // `blur` is a share of the longer side, here of the small picture: 0.02 of 160 gives 3.2 pixels.
  const kernel = gaussianKernel(blur * Math.max(width, height))
  // The first pass returns the picture transposed, so its rows are now `height` long. The second
  // pass blurs the other direction and turns the picture upright again.
  const turned = blurRows(smallPicture(film, quad, colours, { width, height }), width, kernel)
  const small = blurRows(turned, height, kernel)
  for (let at = 0; at < small.length; at++) small[at] = (small[at] as number) * (1 - darkness)
  upscale(small, { width, height }, frame, size)
}

function smallPicture(film: Planes, quad: Quad, colours: ColourTable, size: Size): Picture {
  const pixels = new Int32Array(size.width * size.height)
  drawVideo(film, quad, colours, pixels, size)
  const bytes = new Uint8Array(pixels.buffer)
  // Copies three of the four bytes of each pixel. Adding the pixel's index skips the fourth bytes:
  // value 4, the green of pixel 1, comes from byte 5.
  return Float32Array.from({ length: pixels.length * 3 }, (_, at) => {
    const pixel = Math.floor(at / 3)
    return bytes[at + pixel] as number
  })
}

function gaussianKernel(radius: number): Float32Array {
  // `radius` serves as the standard deviation. The 0.01 prevents a division by zero without blur:
  // the middle weight is then 1 and its neighbours are about e^-100, which leaves the picture
  // practically unchanged.
  const weights = Float32Array.from({ length: 2 * kernelRadius + 1 }, (_, at) =>
    Math.exp(-((at - kernelRadius) ** 2) / (2 * radius * radius + 0.01)),
  )
  const total = weights.reduce((sum, weight) => sum + weight)
  // The weights must add up to 1, or each pass would change the brightness.
  return weights.map((weight) => weight / total)
}

/** Blurs along the rows and transposes the picture: two passes make a separable 2D blur. */
function blurRows(picture: Picture, width: number, weights: Float32Array): Picture {
  const height = picture.length / 3 / width
  const blurred = new Float32Array(picture.length)
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      let red = 0
      let green = 0
      let blue = 0
      for (let near = -kernelRadius; near <= kernelRadius; near++) {
        // Beyond the ends of a row its outermost pixel is repeated, so the edges do not darken.
        const from = (y * width + Math.min(Math.max(0, x + near), width - 1)) * 3
        const weight = weights[near + kernelRadius] as number
        red += (picture[from] as number) * weight
        green += (picture[from + 1] as number) * weight
        blue += (picture[from + 2] as number) * weight
      }
      // Column `x` becomes row `x` of the result. With a height of 160, the pixel at x = 2, y = 1
      // goes to pixel 2 * 160 + 1 = 321.
      const to = (x * height + y) * 3
      blurred[to] = red
      blurred[to + 1] = green
      blurred[to + 2] = blue
    }
  }
  return blurred
}

function upscale(small: Picture, { width, height }: Size, frame: Int32Array, size: Size): void {
  // Lines up the centres of pixels, not their corners. From 90 to 720 columns, column 4 lies at
  // 4.5 / 8 - 0.5 = 0.0625 in the small picture.
  const placesAlong = (count: number, known: number) =>
    Array.from({ length: count }, (_, at) => between(((at + 0.5) / count) * known - 0.5, known))
  const columns = placesAlong(size.width, width)
  const row = new Float32Array(width * 3)
  let at = 0
  for (const place of placesAlong(size.height, height)) {
    // Interpolates between rows once for each line of the frame; the loop below then only has to
    // mix neighbours within `row`, which is overwritten for the next line.
    interpolate(small, place, row)
    for (const { before, weight } of columns) {
      const from = before * 3
      // Red goes into the lowest byte, then green and blue, the same order in which `smallPicture`
      // reads them.
      frame[at++] =
        colourBetween(row[from], row[from + 3], weight) |
        (colourBetween(row[from + 1], row[from + 4], weight) << 8) |
        (colourBetween(row[from + 2], row[from + 5], weight) << 16) |
        opaque
    }
  }
}

/**
 * Adding 0.5 before `| 0` cuts off the fraction rounds to the nearest whole number: 99.6 becomes
 * 100. The defaults turn a read past the end of the row into 0.
 */
const colourBetween = (first = 0, next = 0, weight: number) =>
  (first + (next - first) * weight + 0.5) | 0
