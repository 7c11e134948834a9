import type { EncodedPacket } from 'mediabunny'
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
    if (Math.abs(value) < 0.1) continue
    if (index - lastLoud > sampleRate / 10) times.push((first + index) / sampleRate)
    lastLoud = index
  }
  return times.map((time) => Math.round(time * 100) / 100)
}

const isWithin = (from: number, to: number) => (packet: EncodedPacket) =>
  packet.timestamp > from && packet.timestamp < to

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
    for (const start of [0, 1.3, 2.45]) {
      expect(await heardFrom(start)).toEqual(heard.filter((time) => time >= start))
    }
  },
)
