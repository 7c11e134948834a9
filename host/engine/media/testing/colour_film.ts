/** Films whose frames tell their time by a colour, and a look at pictures of them. */

import { BufferTarget, CanvasSource, Mp4OutputFormat, Output } from 'mediabunny'

/** One for each second of a film. */
const palette = {
  red: [255, 0, 0],
  lime: [0, 255, 0],
  blue: [0, 0, 255],
  yellow: [255, 255, 0],
  magenta: [255, 0, 255],
  cyan: [0, 255, 255],
  black: [0, 0, 0],
  gray: [128, 128, 128],
  purple: [128, 0, 128],
  white: [255, 255, 255],
}

export type ColourName = keyof typeof palette
const names = Object.keys(palette) as ColourName[]

/**
 * A film held upright, 160 × 320, as phones store them: lying and with a note to turn it. On the
 * left it is white, on the right it has the colour of the second, from `first` on.
 */
export async function colourFilm(seconds: number, first: ColourName = 'red'): Promise<Uint8Array> {
  const canvas = new OffscreenCanvas(320, 160)
  const context = canvas.getContext('2d') as OffscreenCanvasRenderingContext2D
  const target = new BufferTarget()
  const output = new Output({ format: new Mp4OutputFormat(), target })
  const source = new CanvasSource(canvas, { codec: 'avc', bitrate: 500_000, keyFrameInterval: 2 })
  output.addVideoTrack(source, { rotation: 90 })
  await output.start()
  for (let frame = 0; frame / 10 < seconds; frame += 1) {
    context.fillStyle = 'white'
    context.fillRect(0, 80, 320, 80)
    context.fillStyle = names[names.indexOf(first) + Math.floor(frame / 10)] ?? 'white'
    context.fillRect(0, 0, 320, 80)
    await source.add(frame / 10, Math.min(0.1, seconds - frame / 10))
  }
  await output.finalize()
  return new Uint8Array(target.buffer ?? [])
}

/** The size of an encoded picture and its colours on the left and on the right. */
export async function look(picture: Uint8Array | null): Promise<string> {
  const bitmap = await createImageBitmap(new Blob(picture ? [new Uint8Array(picture)] : []))
  const { width, height } = bitmap
  const context = new OffscreenCanvas(width, height).getContext('2d')
  context?.drawImage(bitmap, 0, 0)
  const [left, right] = [1 / 4, 3 / 4].map((part) =>
    nearest([...(context?.getImageData(width * part, height / 2, 1, 1).data ?? [])]),
  )
  return `${width} × ${height}, ${left} and ${right}`
}

function nearest(pixel: readonly number[]): ColourName | undefined {
  const distance = (name: ColourName) =>
    palette[name].reduce((sum, value, index) => sum + Math.abs(value - (pixel[index] ?? 0)), 0)
  return names.toSorted((one, other) => distance(one) - distance(other))[0]
}
