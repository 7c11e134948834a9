/*
 * Counts how many video decoders are open at once while stills and first pictures of 4K films are
 * made. A subclass takes the place of the global `VideoDecoder` and keeps the open ones in a set
 * and their peak in a number. The peak starts again from 0 before each test but the set carries
 * over, so a decoder left open by one test would count in the next.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { FrameDecoder } from '#host/engine/media/frame_decoder.ts'
import { drawStill } from '#host/engine/media/stills.ts'
import { drawVideo } from '#host/engine/media/testing/painted_media.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { files } from '#platform/files.ts'

startEngine()

const BareDecoder = globalThis.VideoDecoder
const open = new Set<VideoDecoder>()
let mostOpen = 0

class CountedDecoder extends BareDecoder {
  /**
   * Counted only after `super.configure` has returned, so a configuration that throws at once
   * leaves no entry behind.
   */
  override configure(config: VideoDecoderConfig) {
    super.configure(config)
    open.add(this)
    mostOpen = Math.max(mostOpen, open.size)
  }
  override close() {
    super.close()
    open.delete(this)
  }
}

const paths = ['a', 'b', 'c', 'd'].map((name) => `/temporary/picture load/${name}.mp4`)

beforeAll(async () => {
  const [width, height] = [3840, 2160]
  const paint = (context: OffscreenCanvasRenderingContext2D) => context.fillRect(0, 0, 99, 99)
  const film = await drawVideo({ width, height, seconds: 0.5, frameRate: 10, paint })
  await Promise.all(paths.map((path) => files.write(path, film)))
  globalThis.VideoDecoder = CountedDecoder
})
afterAll(() => {
  globalThis.VideoDecoder = BareDecoder
})
beforeEach(() => {
  mostOpen = 0
})

test('thumbnails of large films are decoded one after the other', async () => {
  const box = { width: 40, height: 40, fit: 'cover' } as const
  await Promise.all(paths.map((path) => drawStill({ path, seconds: 0.3, ...box })))
  expect(mostOpen).toBe(1)
})

test('a large film leaves no decoder open behind its first picture, and goes on from there', async () => {
  const [path = ''] = paths
  const [preview, cover] = [new FrameDecoder(path), new FrameDecoder(path)]
  const first = await Promise.all([preview.at(0, true), cover.at(0, true)])
  expect(first.map(({ timestamp }) => timestamp)).toEqual([0, 0])
  // The peak of 1 shows that the two took turns, and the empty set that neither kept its decoder
  // after the first picture.
  expect([mostOpen, open.size]).toEqual([1, 0])
  const times: number[] = []
  for (const time of [0, 0.1, 0.2, 0.4]) times.push((await preview.at(time)).timestamp)
  expect(times).toEqual([0, 0.1, 0.2, 0.4])
  expect((await cover.at(0.3, true)).timestamp).toBe(0.3)
  for (const frames of [preview, cover]) frames.close()
})
