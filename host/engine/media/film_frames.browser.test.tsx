/*
 * Checks that decoding goes on past a damaged packet, and that it ends when aborted. Both tests
 * write their film to the same path, made from one painted video whose colour tells which second a
 * frame comes from. The damage test asks for the same times in sequence, after seeks and as
 * stills, and expects the same colours each way.
 */
import type { EncodedPacket } from 'mediabunny'
import { expect, onTestFinished, test, vi } from 'vitest'
import { canvasFor } from '#host/engine/media/canvas.ts'
import { videoTrack } from '#host/engine/media/film_file.ts'
import { framesPastDamage } from '#host/engine/media/film_frames.ts'
import { FrameDecoder } from '#host/engine/media/frame_decoder.ts'
import { drawStill } from '#host/engine/media/stills.ts'
import { changeFilm, damaged } from '#host/engine/media/testing/changed_film.ts'
import { drawVideo, nearestColour, openFilm } from '#host/engine/media/testing/painted_media.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { files } from '#platform/files.ts'

startEngine()

const path = '/temporary/film_frames/colours.mp4'
const colours = ['red', 'lime', 'blue', 'yellow']
/** Each second has its colour, and begins with a key frame. */
const film = drawVideo({
  width: 64,
  height: 64,
  seconds: 4,
  paint(context, time) {
    context.fillStyle = colours[Math.floor(time)] ?? ''
    context.fillRect(0, 0, 64, 64)
  },
  isLoud: () => false,
})

/**
 * One decoder serves all times of a call, so several times test decoding in sequence, and a single
 * one tests a fresh start. Each frame is drawn before the next `at`, which may close it.
 */
async function seen(...times: readonly number[]): Promise<string> {
  const frames = new FrameDecoder(path)
  const context = canvasFor({ width: 8, height: 8 })
  const shown: string[] = []
  for (const time of times) {
    const frame = await frames.at(time)
    frame.draw(context, 0, 0, 8, 8)
    shown.push(nearestColour(context.getImageData(4, 4, 1, 1).data))
  }
  frames.close()
  return shown.join(' ')
}

async function colourOf(still: Promise<Uint8Array>): Promise<string> {
  const context = canvasFor({ width: 8, height: 8 })
  const picture = await createImageBitmap(new Blob([new Uint8Array(await still)]))
  context.drawImage(picture, 0, 0)
  return nearestColour(context.getImageData(4, 4, 1, 1).data)
}

test.each([
  [0, 'lime lime blue yellow'],
  [1.5, 'red lime blue yellow'],
  [2, 'red lime lime yellow'],
])(
  'a film with a damaged packet at %f s shows its last picture there, and goes on',
  async (hit, expected) => {
    const picture = (packet: EncodedPacket) =>
      Math.abs(packet.timestamp - hit) < 0.01 ? damaged(packet) : packet
    await files.write(path, await changeFilm(await film, { picture }))
    const times = [0.5, 1.8, 2.5, 3.5]
    expect(await seen(...times)).toBe(expected)
    const afterSeeks: string[] = []
    for (const time of times) afterSeeks.push(await seen(time))
    expect(afterSeeks.join(' ')).toBe(expected)
    const stills = times.map((seconds) =>
      drawStill({ path, seconds, width: 8, height: 8, fit: 'whole' }),
    )
    expect((await Promise.all(stills.map(colourOf))).join(' ')).toBe(expected)
  },
)

test('frames that nobody wants any more when they begin end at once, though the decoder hangs', async () => {
  await files.write(path, await film)
  class HangingDecoder extends VideoDecoder {
    override decode() {}
    override flush() {
      // Never settles, so whoever waits for a frame or a flush would hang.
      return new Promise<void>(() => {})
    }
  }
  vi.stubGlobal('VideoDecoder', HangingDecoder)
  onTestFinished(() => void vi.unstubAllGlobals())
  const track = await videoTrack(openFilm(path))
  // A signal that is already aborted fires no event, so its state has to be checked at the start.
  const frames = framesPastDamage(track, 0, undefined, AbortSignal.abort())
  expect(await frames.next()).toMatchObject({ done: true })
})
