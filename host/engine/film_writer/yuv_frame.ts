/**
 * Converts frames from RGB to YUV for Firefox. Its decoder gives RGB, which the software painter does not
 * take; and its encoder converts with the matrix of SD films, but players expect that of HD, and showed
 * other colours.
 */

import { SerialQueue } from '#platform/serial_queue.ts'

export const convertedColours = {
  matrix: 'bt709',
  primaries: 'bt709',
  transfer: 'bt709',
  fullRange: false,
} as const

/** Reused buffers: allocating new ones takes longer than the work. One frame at a time has them. */
let pixels = new Int32Array()
let planes = new Uint8Array()
const conversions = new SerialQueue()

/** Takes the frame over. One that is in YUV already stays as it is. */
export async function yuvFrame(frame: VideoFrame): Promise<VideoFrame> {
  const { format, timestamp, visibleRect } = frame
  const isBlueFirst = format === 'BGRX' || format === 'BGRA'
  if (!visibleRect || !(isBlueFirst || format === 'RGBX' || format === 'RGBA')) return frame
  const { width, height } = visibleRect
  return conversions.run(async () => {
    if (planes.length !== width * height * 1.5) {
      pixels = new Int32Array(width * height)
      planes = new Uint8Array(width * height * 1.5)
    }
    try {
      await frame.copyTo(pixels, { layout: [{ offset: 0, stride: width * 4 }] })
    } finally {
      frame.close()
    }
    convert(width, height, isBlueFirst ? 16 : 0)
    const size = { codedWidth: width, codedHeight: height }
    return new VideoFrame(planes, {
      format: 'I420',
      ...size,
      timestamp,
      colorSpace: convertedColours,
    })
  })
}

/**
 * BT.709 in limited range, in 65536ths, for even sides. `red` is the lowest bit of red in a pixel.
 * The four pixels that share their chroma are not in a loop: it would take several times as long.
 */
function convert(width: number, height: number, red: number): void {
  const blue = 16 - red
  let u = width * height
  let v = u * 1.25
  for (let y = 0; y < height; y += 2) {
    const end = (y + 1) * width
    for (let top = y * width, low = end; top < end; top += 2, low += 2) {
      const a = pixels[top] as number
      const b = pixels[top + 1] as number
      const c = pixels[low] as number
      const d = pixels[low + 1] as number
      planes[top] = luma((a >> red) & 255, (a >> 8) & 255, (a >> blue) & 255)
      planes[top + 1] = luma((b >> red) & 255, (b >> 8) & 255, (b >> blue) & 255)
      planes[low] = luma((c >> red) & 255, (c >> 8) & 255, (c >> blue) & 255)
      planes[low + 1] = luma((d >> red) & 255, (d >> 8) & 255, (d >> blue) & 255)
      // Sums of four, and so shifted by two bits more.
      const reds = sum(a >> red, b >> red, c >> red, d >> red)
      const greens = sum(a >> 8, b >> 8, c >> 8, d >> 8)
      const blues = sum(a >> blue, b >> blue, c >> blue, d >> blue)
      planes[u++] = (-6596 * reds - 22189 * greens + 28785 * blues + 33685504) >> 18
      planes[v++] = (28785 * reds - 26145 * greens - 2640 * blues + 33685504) >> 18
    }
  }
}

const luma = (r: number, g: number, b: number) => (11966 * r + 40254 * g + 4064 * b + 1081344) >> 16
const sum = (a: number, b: number, c: number, d: number) =>
  (a & 255) + (b & 255) + (c & 255) + (d & 255)
