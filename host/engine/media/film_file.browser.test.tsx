import {
  BufferTarget,
  EncodedPacket,
  EncodedVideoPacketSource,
  Output,
  VideoSampleSink,
  WebMOutputFormat,
} from 'mediabunny'
import { expect, test } from 'vitest'
import { canvasFor, type Size } from '#host/engine/media/canvas.ts'
import { readFilm, videoTrack } from '#host/engine/media/film_file.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { files } from '#platform/files.ts'

startEngine()

const path = '/temporary/films/colours.webm'

test('a small film that does not name its colours looks as in a player', async () => {
  await saveGreen({ width: 640, height: 360 })
  const player = document.createElement('video')
  player.crossOrigin = 'anonymous'
  player.src = files.url(path)
  await new Promise((resolve) => player.requestVideoFrameCallback(resolve))

  const read = await readFilm(path, async (film) => {
    const picture = await new VideoSampleSink(await videoTrack(film)).getSample(0)
    const frame = picture?.toVideoFrame()
    picture?.close()
    return frame as VideoFrame
  })
  expect(colourOf(read)).toEqual(colourOf(player))
  read.close()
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
