import {
  BufferTarget,
  EncodedPacket,
  EncodedVideoPacketSource,
  type InputVideoTrack,
  Output,
  VideoSample,
  VideoSampleSink,
  WebMOutputFormat,
} from 'mediabunny'
import { expect, test } from 'vitest'
import { canvasFor } from '#host/engine/media/canvas.ts'
import { squarePixels } from '#host/engine/media/decoded_frame.ts'
import { readFilm, videoTrack } from '#host/engine/media/film_file.ts'
import { framesPastDamage } from '#host/engine/media/film_frames.ts'
import { changeFilm, hidden } from '#host/engine/media/testing/changed_film.ts'
import { drawVideo, nearestColour } from '#host/engine/media/testing/painted_media.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { files } from '#platform/files.ts'
import type { Size } from '#proto/size.ts'

startEngine()

const path = '/temporary/films/colours.webm'

test('a small film that does not name its colours looks as in a player', async () => {
  await saveGreen({ width: 640, height: 360 })
  const player = document.createElement('video')
  // Without this, a file served from another origin would taint the canvas, and `getImageData` in
  // `colourOf` would throw.
  player.crossOrigin = 'anonymous'
  player.src = files.url(path)
  await new Promise((resolve) => player.requestVideoFrameCallback(resolve))

  const read = await readFilm(path, async (film) => {
    const picture = await new VideoSampleSink(await videoTrack(film)).getSample(0)
    // The frame holds its own reference to the picture, so it outlives both the sample and the
    // open film until the test closes it.
    const frame = picture?.toVideoFrame()
    picture?.close()
    return frame as VideoFrame
  })
  expect(colourOf(read)).toEqual(colourOf(player))
  read.close()
})

test('slow motion whose packets hide what they hold is decoded whole', async () => {
  const film = await drawVideo({
    ...{ width: 160, height: 80, seconds: 1, frameRate: 10, isLoud: () => false },
    paint(context, time) {
      context.fillStyle = time < 0.5 ? 'red' : 'lime'
      context.fillRect(0, 0, 160, 80)
    },
  })
  const slowMotion = '/temporary/films/slow motion.mp4'
  await files.write(slowMotion, await changeFilm(film, { picture: hidden }))
  const colours = await readFilm(slowMotion, async (input) => {
    const seen: string[] = []
    for await (const picture of framesPastDamage(await videoTrack(input), 0)) {
      const frame = picture.toVideoFrame()
      seen.push(nearestColour(colourOf(frame)))
      frame.close()
      picture.close()
    }
    return seen
  })
  // Ten frames at 0, 0.1 … 0.9 s: the five before 0.5 are red, the rest lime. A skipped frame
  // would shorten the list.
  expect(colours).toEqual([...Array(5).fill('red'), ...Array(5).fill('lime')])
})

test.each([
  ['says so', [1, 1], [16, 8]],
  ['says something else', [2, 1], [16, 16]],
])('pixels are square where the container %s', async (_, [num, den], size) => {
  // The frame's own display size claims 16 by 16 for 16 by 8 coded pixels. A container ratio of
  // 1:1 must overrule that; with 2:1 the frame's claim stays, rather than 32 by 8.
  const track = { getPixelAspectRatio: async () => ({ num, den }) } as unknown as InputVideoTrack
  const shape = { codedWidth: 16, codedHeight: 8, displayWidth: 16, displayHeight: 16 }
  const look = { format: 'RGBA', timestamp: 0, ...shape } as const
  const frame = new VideoSample(new VideoFrame(new Uint8Array(16 * 8 * 4), look), { rotation: 90 })
  const shown = (await squarePixels(track))(frame)
  expect([shown.squarePixelWidth, shown.squarePixelHeight]).toEqual(size)
  expect(shown.rotation).toBe(90)
  shown.close()
})

async function saveGreen(size: Size) {
  const context = canvasFor(size)
  context.fillStyle = 'green'
  context.fillRect(0, 0, size.width, size.height)
  const target = new BufferTarget()
  const output = new Output({ format: new WebMOutputFormat(), target })
  const pictures = new EncodedVideoPacketSource('vp8')
  output.addVideoTrack(pictures)
  await output.start()
  // No `colorSpace` is given, so `videoTrack` has to assume one: 360 lines are under 720, which
  // means `smpte170m`.
  const decoderConfig = { codec: 'vp8', codedWidth: size.width, codedHeight: size.height }
  let written = Promise.resolve()
  const encoder = new VideoEncoder({
    output(chunk) {
      written = pictures.add(EncodedPacket.fromEncodedChunk(chunk), { decoderConfig })
    },
    error: console.error,
  })
  encoder.configure({ codec: 'vp8', ...size })
  const frame = new VideoFrame(context.canvas, { timestamp: 0, duration: 1e6 })
  encoder.encode(frame)
  frame.close()
  // After the flush the output callback has run, so `written` is the promise of the added packet;
  // finalizing must wait for it.
  await encoder.flush()
  await written
  await output.finalize()
  await files.write(path, new Uint8Array(target.buffer ?? []))
}

function colourOf(picture: HTMLVideoElement | VideoFrame): number[] {
  const context = canvasFor({ width: 10, height: 10 })
  context.drawImage(picture, 0, 0, 10, 10)
  return [...context.getImageData(5, 5, 1, 1).data]
}
