/*
 * Checks the writer of films from the outside: how packets are ordered when encoders hold frames
 * back, and how a film ends that is cancelled early. An encoder that delays and reorders its
 * output replaces the browser's global one, so the writer picks it up without knowing. The packets
 * are then read back from the finished file.
 */
import { EncodedPacketSink } from 'mediabunny'
import { expect, onTestFinished, test, vi } from 'vitest'
import { writeFilm } from '#host/engine/film_writer/write_film.ts'
import { canvasFor } from '#host/engine/media/canvas.ts'
import { videoTrack } from '#host/engine/media/film_file.ts'
import { openFilm } from '#host/engine/media/testing/painted_media.ts'
import { startEngine } from '#host/testing/start_engine.ts'

startEngine()

/**
 * Some encoders look ahead: they keep dozens of frames until they are flushed, and give some of them
 * after later ones, to which they refer.
 */
class PatientEncoder extends VideoEncoder {
  declare private readonly giveKept: () => void

  constructor({ output, error }: VideoEncoderInit) {
    const kept: (() => void)[] = []
    super({ output: (...chunk) => kept.push(() => output(...chunk)), error })
    this.giveKept = () => {
      // Emptying the list keeps a later flush from giving a chunk twice. Swapping the second and
      // third chunk imitates a frame that refers to a later one.
      const [first, second, third, ...others] = kept.splice(0)
      for (const give of [first, third, second, ...others]) give?.()
    }
  }

  override async flush(): Promise<void> {
    // The real flush ends only after its last output, so by then everything of this GOP is in the
    // list.
    await super.flush()
    this.giveKept()
  }
}

test('large frames are written with encoders that look far ahead, in the order of decoding', async () => {
  vi.stubGlobal('VideoEncoder', PatientEncoder)
  onTestFinished(() => void vi.unstubAllGlobals())
  const path = '/temporary/write film/patient.mp4'
  // At four bytes per pixel a frame takes about 8.3 MB, so the limit of 120 MiB lets some 15
  // frames queue before `add` waits.
  const size = { width: 1920, height: 1080 }
  const { canvas } = canvasFor(size)
  // Two full GOPs of 15 and one of 10, which only `finish` flushes.
  const count = 40
  await writeFilm(path, new AbortController().signal, {
    ...size,
    rotation: 0,
    length: count / 30,
    sound: null,
    async addFrames(encoder) {
      for (let index = 0; index < count; index++) {
        const timestamp = (index / 30) * 1e6
        await encoder.add(new VideoFrame(canvas, { timestamp }))
      }
    },
  })
  const sink = new EncodedPacketSink(await videoTrack(openFilm(path)))
  const written: number[] = []
  for await (const { timestamp } of sink.packets()) written.push(Math.round(timestamp * 30))
  const inOrder = [...Array(count).keys()]
  // Gives 0, 2, 1, 15, 17, 16, 30, 32, 31: the start of each GOP in decoding order. All other
  // frames stay in their places.
  const decoded = [0, 15, 30].flatMap((key) => [key, key + 2, key + 1])
  expect(written).toEqual(inOrder.map((frame) => (frame % 15 < 3 ? decoded.shift() : frame)))
})

test('a film that is cancelled while the code for its sound comes ends, though its decoder hangs', async () => {
  const job = new AbortController()
  const forever = () => new Promise<void>(() => {})
  const writing = writeFilm('/temporary/write film/cancelled.mp4', job.signal, {
    width: 160,
    height: 80,
    rotation: 0,
    length: 1,
    sound: { codec: 'aac', channels: 2, add: forever },
    addFrames: forever,
  })
  // Comes while `writeFilm` still awaits its sound track. A listener added to a signal that has
  // already aborted is never called, so the check after the start of the output has to end the
  // film.
  job.abort(new Error('cancelled'))
  await expect(writing).rejects.toThrow('cancelled')
})
