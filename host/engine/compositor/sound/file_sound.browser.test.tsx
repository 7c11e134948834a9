/*
 * Checks that sound read from a file is heard at its right time, even where packets are missing,
 * damaged or announced with another sample rate. Each test writes a file with a beep every half
 * second, and `heardFrom` reads it back and returns when beeps begin, so sound that has shifted
 * shows as a wrong time. All tests write to the same path, so they must run one after the other.
 */
import { registerAacEncoder } from '@mediabunny/aac-encoder'
import {
  AudioSample,
  AudioSampleSource,
  BufferTarget,
  EncodedAudioPacketSource,
  type EncodedPacket,
  MkvOutputFormat,
  Output,
  Quality,
} from 'mediabunny'
import { expect, test } from 'vitest'
import { openFileSound } from '#host/engine/compositor/sound/file_sound.ts'
import { sampleRate } from '#host/engine/compositor/sound/stereo.ts'
import { changeFilm, damaged } from '#host/engine/media/testing/changed_film.ts'
import { drawVideo } from '#host/engine/media/testing/painted_media.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { files } from '#platform/files.ts'

startEngine()

const path = '/temporary/file_sound/beeps.mp4'
/** A beep of 0.1 s in each half second. */
const beeps = drawVideo({
  width: 64,
  height: 64,
  seconds: 4,
  paint() {},
  isLoud: (time) => time % 0.5 < 0.1,
})

/** When beeps begin in the file, read from this time on. */
async function heardFrom(start: number): Promise<number[]> {
  const sound = await openFileSound(path)
  const first = start * sampleRate
  const [left] = (await sound?.read(first, 4 * sampleRate)) ?? [new Float32Array()]
  await sound?.close()
  const times: number[] = []
  let lastLoud = Number.NEGATIVE_INFINITY
  for (const [index, value] of left.entries()) {
    // Within a beep the wave crosses zero, so quiet samples alone do not end it. Only a loud
    // sample more than 0.1 s after the last one begins a new beep; the pauses last 0.4 s.
    if (Math.abs(value) < 0.1) continue
    if (index - lastLoud > sampleRate / 10) times.push((first + index) / sampleRate)
    lastLoud = index
  }
  return times.map((time) => Math.round(time * 100) / 100)
}

test('sound that is announced with half of its sample rate is heard in its place', async () => {
  const form = { numberOfChannels: 1, sampleRate: 24_000 }
  const target = new BufferTarget()
  const output = new Output({ format: new MkvOutputFormat(), target })
  const packets = new EncodedAudioPacketSource('aac')
  output.addAudioTrack(packets)
  await output.start()
  // AAC with spectral band replication, from 24 to 48 kHz.
  const description = new Uint8Array([0x2b, 0x09, 0x88, 0])
  const decoderConfig = { ...form, codec: 'mp4a.40.5', description }
  registerAacEncoder()
  const source = new AudioSampleSource({
    codec: 'aac',
    quality: new Quality({ bitrate: 64_000 }),
    // The encoder's own file is not used: its packets are passed on to `output`, with the
    // configuration from above in place of the encoder's.
    onEncodedPacket: (packet) => void packets.add(packet, { decoderConfig }),
  })
  const encoded = new Output({ format: new MkvOutputFormat(), target: new BufferTarget() })
  encoded.addAudioTrack(source)
  await encoded.start()
  // At 24,000 samples a second, 12,000 are half a second and 2400 are 0.1 s: the same rhythm as in
  // `beeps`.
  const data = Float32Array.from({ length: 4 * form.sampleRate }, (_, index) =>
    index % 12_000 < 2400 ? Math.sin(index / 8) / 2 : 0,
  )
  using beep = new AudioSample({ ...form, data, format: 'f32', timestamp: 0 })
  await source.add(beep)
  // The encoder has to finish first, as its last packets still go to `output`.
  await encoded.finalize()
  await output.finalize()
  await files.write(path, new Uint8Array(target.buffer ?? []))
  // The decoder is late by 20 ms.
  const late = (await heardFrom(0)).map((time) => Math.round((time % 0.5) * 100))
  expect(late).toEqual(Array.from({ length: 8 }, () => 2))
})

const isWithin = (from: number, to: number) => (packet: EncodedPacket) =>
  packet.timestamp > from && packet.timestamp < to

// Null leaves the packet out. The gap from 1.2 to 2.4 s swallows the beeps at 1.5 and 2, while a
// single packet at 1.2 s lies in a pause and costs none. Beeps behind the fault must keep their
// times.
test.each<
  [what: string, isHit: (packet: EncodedPacket) => boolean, change: typeof damaged, heard: number[]]
>([
  ['a gap in the recording', isWithin(1.2, 2.4), () => null, [0, 0.5, 1, 2.5, 3, 3.5]],
  [
    'one packet that is missing',
    isWithin(1.2, 1.221),
    () => null,
    [0, 0.5, 1, 1.5, 2, 2.5, 3, 3.5],
  ],
  ['one that is damaged', isWithin(1.2, 1.221), damaged, [0, 0.5, 1, 1.5, 2, 2.5, 3, 3.5]],
  ['a damaged beginning', isWithin(-1, 0.4), damaged, [0.5, 1, 1.5, 2, 2.5, 3, 3.5]],
])(
  'behind %s everything is heard in its place, wherever a clip begins',
  async (_what, isHit, change, heard) => {
    const film = await changeFilm(await beeps, {
      sound: (packet) => (isHit(packet) ? change(packet) : packet),
    })
    await files.write(path, film)
    // From the start, from inside the gap, and from just behind it: from 1.3 on, the first case
    // expects 2.5, 3 and 3.5.
    for (const start of [0, 1.3, 2.45]) {
      expect(await heardFrom(start)).toEqual(heard.filter((time) => time >= start))
    }
  },
)
