/*
 * Checks that films which play only parts of their file, or whose times do not begin at 0, look
 * and sound as in a player. One painted film is changed in three ways and written to the same path
 * in turn; frames, stills and sound are then read from there. The colour tells which second of the
 * file was shown, and the tone where its last second went.
 */
import { expect, test } from 'vitest'
import { openFileSound } from '#host/engine/compositor/sound/file_sound.ts'
import { sampleRate } from '#host/engine/compositor/sound/stereo.ts'
import { canvasFor } from '#host/engine/media/canvas.ts'
import { FrameDecoder } from '#host/engine/media/frame_decoder.ts'
import { filmDuration } from '#host/engine/media/media_probe.ts'
import { drawStill } from '#host/engine/media/stills.ts'
import { withLateClock } from '#host/engine/media/testing/changed_film.ts'
import { withEditList } from '#host/engine/media/testing/edited_film.ts'
import { drawVideo, nearestColour } from '#host/engine/media/testing/painted_media.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { files } from '#platform/files.ts'

startEngine()

const path = '/temporary/played_parts/film'
const colours = ['red', 'lime', 'blue', 'yellow']
/** Each second has its colour, and the last one a tone. */
const film = drawVideo({
  width: 64,
  height: 64,
  seconds: 4,
  paint(context, time) {
    context.fillStyle = colours[Math.floor(time)] ?? ''
    context.fillRect(0, 0, 64, 64)
  },
  isLoud: (time) => time >= 3,
})

/**
 * The film jumps from 1.5 to 2.5 in the file, so from there on it is one second behind: 1.45 is
 * still lime, 1.55 shows 2.55, which is blue, and 2.1 shows 3.1, which is yellow. The tone moves
 * from 3 to 2.
 */
const withoutMiddle = async () =>
  withEditList(await film, [
    { from: 0, length: 1.5 },
    { from: 2.5, length: 1.5 },
  ])

const withoutEnd = async () => withEditList(await film, [{ from: 0, length: 3.5 }])

test.each([
  ['whose middle was cut out', withoutMiddle, [0.9, 1.45, 1.55, 2.1], [2, 3]],
  ['whose end was cut off', withoutEnd, [0.5, 1.5, 2.5, 3.6], [3, 3.5]],
  ['whose clock starts late', async () => withLateClock(await film), [0, 1.1, 2.9, 3.9], [3, 4]],
] as const)('a film %s is seen and heard as in a player', async (_, make, times, tone) => {
  await files.write(path, await make())
  // The tone lasts until the end of each film, so its end is also the expected duration.
  expect(await filmDuration(path)).toBeCloseTo(tone[1], 1)
  expect(await seen(times)).toEqual(colours)
  // Backwards, the decoder cannot just read on: it has to find each earlier time again, across the
  // cut as well.
  expect(await seen(times.toReversed())).toEqual(colours.toReversed())
  expect(await Promise.all(times.map(still))).toEqual(colours)
  expect(await heard(4)).toEqual(tone)
})

async function seen(times: readonly number[]): Promise<string[]> {
  const frames = new FrameDecoder(path)
  const shown: string[] = []
  for (const time of times) {
    const frame = (await frames.at(time)).toVideoFrame()
    shown.push(colourOf(frame))
    frame.close()
  }
  frames.close()
  return shown
}

async function still(seconds: number): Promise<string> {
  const bytes = await drawStill({ path, seconds, width: 8, height: 8, fit: 'whole' })
  return colourOf(await createImageBitmap(new Blob([new Uint8Array(bytes)])))
}

function colourOf(picture: CanvasImageSource): string {
  const context = canvasFor({ width: 8, height: 8 })
  context.drawImage(picture, 0, 0, 8, 8)
  return nearestColour(context.getImageData(4, 4, 1, 1).data)
}

/** When the tone begins and ends, in tenths of a second. */
async function heard(seconds: number): Promise<readonly number[]> {
  const sound = await openFileSound(path)
  // Asks for four seconds even where the film is shorter, so sound from behind the cut end would
  // show up as a later end of the tone.
  const [left] = (await sound?.read(0, seconds * sampleRate)) ?? [new Float32Array()]
  await sound?.close()
  const isLoud = (value: number) => Math.abs(value) > 0.2
  const ends = [left.findIndex(isLoud), left.findLastIndex(isLoud)]
  return ends.map((index) => Math.round((index / sampleRate) * 10) / 10)
}
