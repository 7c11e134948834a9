/*
 * Converts small frames made from raw bytes and compares the colours that come out, once through a
 * canvas and once in the luma plane itself. The second test starts two conversions together,
 * because they share their buffers.
 */
import { expect, test } from 'vitest'
import { yuvFrame } from '#host/engine/film_writer/yuv_frame.ts'
import { canvasFor } from '#host/engine/media/canvas.ts'

const colours = [
  [60, 200, 30],
  [230, 20, 40],
  [20, 40, 220],
  [255, 255, 255],
] as const

test.each(['RGBX', 'BGRX'] as const)('a frame in %s keeps its colours', async (format) => {
  const size = { width: 32, height: 8 }
  const bytes = new Uint8Array(size.width * size.height * 4)
  for (let pixel = 0; pixel < bytes.length / 4; pixel++) {
    const colour = colours[Math.floor((pixel % size.width) / 8)] ?? []
    // The fourth byte stays 0, since the X formats ignore it.
    bytes.set(format === 'RGBX' ? colour : colour.toReversed(), pixel * 4)
  }
  const coded = { codedWidth: size.width, codedHeight: size.height }
  const frame = await yuvFrame(new VideoFrame(bytes, { format, ...coded, timestamp: 40_000 }))
  expect(frame).toMatchObject({ format: 'I420', timestamp: 40_000 })
  const context = canvasFor(size)
  context.drawImage(frame, 0, 0)
  frame.close()
  for (const [index, colour] of colours.entries()) {
    // The middle of each stripe, 8 pixels wide, keeps clear of the edges, where scaling of the
    // chroma could mix neighbours.
    const shown = context.getImageData(index * 8 + 4, 4, 1, 1).data
    for (const [part, value] of colour.entries()) {
      expect(Math.abs((shown[part] ?? 0) - value)).toBeLessThan(12)
    }
  }
})

test('frames of two sizes keep their colours if they are converted at the same time', async () => {
  // Neither call is awaited here, so the second one, of another size, asks for new buffers while
  // the first is under way. Without the queue it could replace them before the first had read its
  // pixels.
  const frames = [8, 32].map((side, index) => {
    const bytes = new Uint8Array(side * side * 4).fill(index === 0 ? 0 : 255)
    const coded = { codedWidth: side, codedHeight: side }
    return yuvFrame(new VideoFrame(bytes, { format: 'RGBX', ...coded, timestamp: 0 }))
  })
  const lumas = await Promise.all(
    frames.map(async (converting) => {
      const frame = await converting
      const planes = new Uint8Array(frame.allocationSize())
      await frame.copyTo(planes)
      frame.close()
      return planes[0]
    }),
  )
  // Limited range: black gives 1081344 >> 16 = 16, and white (56284 × 255 + 1081344) >> 16 = 235.
  expect(lumas).toEqual([16, 235])
})
