/*
 * Checks the mixer by listening to what it renders. Test recordings with known tones are written
 * once, small projects are built from parts of them, and the mixer turns each project into
 * samples, which are then measured. Because the tone in the file changes every two seconds, a
 * measured tone tells which part of the file is heard, at which speed and at what moment. Most
 * checks go through a helper that makes a fresh mixer for each sound; those on pieces, jumps and
 * closing hold a mixer themselves, since there its state between calls matters.
 */
import { create, type MessageInitShape } from '@bufbuild/protobuf'
import { Rnnoise } from '@shiguredo/rnnoise-wasm'
import { beforeAll, expect, onTestFinished, test, vi } from 'vitest'
import { editedFilm } from '#host/engine/compositor/film.ts'
import { Mixer, sampleRate } from '#host/engine/compositor/mixer.ts'
import { saveSound, saveTones } from '#host/engine/compositor/sound/testing/tones.ts'
import { drawVideo } from '#host/engine/media/testing/painted_media.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { files } from '#platform/files.ts'
import { AudioChangerType } from '#proto/gen/engine/audio_pb.js'
import { VideoTransitionType } from '#proto/gen/engine/clip_pb.js'
import { VideoEditorProjectSchema } from '#proto/gen/engine/project_pb.js'

startEngine()

/** Two seconds of 500 Hz, two of 1000 Hz and two of 2000 Hz, recorded at 44.1 kHz. */
const tones = '/temporary/mixer/tones.wav'
/** Silent for a second, then loud for another. */
const beep = '/temporary/mixer/beep.wav'
/**
 * Two seconds of random samples between -0.5 and 0.5.
 */
const noise = '/temporary/mixer/noise.wav'
beforeAll(async () => {
  await saveTones(tones, [500, 500, 1000, 1000, 2000, 2000])
  await saveSound(noise, 2, () => Math.random() - 0.5)
  await saveSound(beep, 2, (time) => (time < 1 ? 0 : Math.sin(time * 3000) / 2))
})

type Project = MessageInitShape<typeof VideoEditorProjectSchema>

/**
 * `start` and `duration` are seconds of the file, before the speed is applied: `clip(0, 2, 2)`
 * takes two seconds of the file and lasts one in the film.
 */
const clip = (start: number, duration: number, assetSpeed = 1) => ({
  assetPath: tones,
  clippedRange: { start, duration },
  assetSpeed,
  volume: 1,
})
/**
 * `start` and `duration` cut the file, while `at` and `shown` place the song in the project. The
 * place is counted before the speed of the clip above it: `at` 2 over a clip of speed 2 is heard
 * after one second.
 */
const song = (start: number, duration: number, at: number, shown = duration) => ({
  assetPath: tones,
  volume: 1,
  clippedRange: { start, duration },
  displayRange: { start: at, duration: shown },
})

/**
 * Mixes from the start of the film with a mixer of its own, and gives the left channel only.
 */
async function mix(init: Project, seconds: number): Promise<Float32Array> {
  const mixer = new Mixer(editedFilm(create(VideoEditorProjectSchema, init)))
  const [left] = await mixer.mix(0, seconds * sampleRate)
  mixer.close()
  return left
}

/** The tone of each tenth of a second, with how often it comes in a row. */
function tonesIn(sound: Float32Array): string {
  const runs: { tone: number; times: number }[] = []
  for (let from = 0; from < sound.length; from += sampleRate / 10) {
    // Of the 4800 samples of a tenth, 1000 are left out at either end, so that a change at the
    // border does not blur the measurement. The 2800 in between give steps of about 17 Hz, hence
    // the rounding: 500 Hz makes 29 or 30 crossings, thus 497 or 514, and both become 500.
    const tone = Math.round(toneOf(sound.subarray(from + 1000, from + 3800)) / 50) * 50
    const last = runs.at(-1)
    if (last?.tone === tone) last.times += 1
    else runs.push({ tone, times: 1 })
  }
  return runs.map(({ tone, times }) => `${tone} × ${times}`).join(', ')
}

/** In hertz; 0 where it is silent. */
function toneOf(samples: Float32Array): number {
  let crossings = 0
  // Without this threshold, faint remains around zero would be counted as a tone.
  if (!samples.some((value) => Math.abs(value) > 0.02)) return 0
  for (let index = 1; index < samples.length; index++) {
    // Only upward crossings count, so each wave of a plain tone counts once.
    if ((samples[index - 1] ?? 0) < 0 && (samples[index] ?? 0) >= 0) crossings += 1
  }
  return (crossings * sampleRate) / samples.length
}

// `heard` fixes tone and timing together, in tenths of a second. With `pitchShifts` the tone
// follows the speed: 500 Hz at speed 2 is heard as 1000 Hz for half the time. Without it, 500 Hz
// at speed 4 stays 500 Hz and only gets shorter.
test.each<[what: string, project: Project, seconds: number, heard: string]>([
  [
    'clips one after the other',
    { trackAssets: [clip(2, 0.5), clip(0, 0.5)] },
    1.5,
    '1000 × 5, 500 × 5, 0 × 5',
  ],
  [
    'a fast clip, whose pitch follows',
    { trackAssets: [clip(0, 2, 2), clip(0, 1, 0.5)], pitchShifts: true },
    3,
    '1000 × 10, 250 × 20',
  ],
  [
    'clips of any speed at their own pitch',
    { trackAssets: [clip(0, 2, 4), clip(2, 1, 0.5)] },
    2.5,
    '500 × 5, 1000 × 20',
  ],
  [
    'a song at its natural speed over a fast clip, as long as its sound lasts',
    { trackAssets: [{ ...clip(0, 4, 2), volume: 0 }], audioAssets: [song(2, 0.5, 2, 2)] },
    2,
    '0 × 10, 1000 × 5, 0 × 5',
  ],
  [
    'nothing of files that are missing and of a recording that has just begun',
    {
      trackAssets: [{ ...clip(0, 1), assetPath: '/temporary/gone.mp4' }],
      audioAssets: [{ displayRange: { start: 0, duration: 0 } }, song(4, 0.5, 0.5)],
    },
    1,
    '0 × 5, 2000 × 5',
  ],
])('plays %s', async (_what, project, seconds, expected) => {
  expect(tonesIn(await mix(project, seconds))).toBe(expected)
})

const mixed = { transitionParam: { type: VideoTransitionType.MIX, duration: 0.7 } }

test.each([1, 0.5])('two clips turn into one another, the first at speed %d', async (speed) => {
  // The clips overlap by the 0.7 seconds of the transition, so the film lasts 1 / speed + 1 - 0.7
  // seconds: 1.3 at speed 1 and 2.3 at speed 0.5.
  const length = 1 / speed + 0.3
  const sound = await mix({ trackAssets: [{ ...clip(0, 1, speed), ...mixed }, clip(4, 1)] }, length)
  // While both clips sound, the crossings give no definite tone, so only the beginning and the end
  // are fixed.
  expect(tonesIn(sound)).toMatch(/^500 × \d+, .*, 2000 × \d$/)
  const loudest = Array.from({ length: length * 10 }, (_, tenth) =>
    Math.max(...sound.subarray((tenth * sampleRate) / 10, ((tenth + 1) * sampleRate) / 10)),
  )
  // Even the quietest tenth must have a loud peak: the sound may not sink in the middle of the
  // transition.
  expect(Math.min(...loudest)).toBeGreaterThan(0.4)
})

// The tone rises two seconds into the file, before the transition ends.
test.each([
  ['a slow clip', clip(0, 1, 0.5), clip(1.6, 1.2), '0 × 13, 500 × 4, 1000 × 8'],
  ['a fast clip', clip(0, 1.1, 2), clip(1.45, 1.15), '0 × 2, 500 × 2, 1000 × 6, 0 × 15'],
  [
    'a slow clip, itself fast',
    clip(0, 1.075, 0.5),
    clip(1.6, 1.4, 2),
    '0 × 18, 1000 × 2, 2000 × 5',
  ],
])('a clip fades in at its own speed behind %s', async (_what, before, next, heard) => {
  // The first clip is muted, so that only the second is measured. Behind the slow clip, which
  // lasts 2 seconds, it begins at 2 - 0.7 = 1.3, thus 13 silent tenths. It starts at 1.6 in the
  // file, so the tone rises 0.4 seconds later.
  const trackAssets = [{ ...before, ...mixed, volume: 0 }, next]
  expect(tonesIn(await mix({ trackAssets, pitchShifts: true }, 2.5))).toBe(heard)
})

test.each<[what: string, speed: number, audioChangeType: AudioChangerType, pitchShifts: boolean]>([
  ['at its own speed', 1, AudioChangerType.AUDIO_CHANGER_NONE, false],
  ['whose pitch follows its speed', 1.7, AudioChangerType.AUDIO_CHANGER_NONE, true],
  ['with another speed and voice', 1.7, AudioChangerType.AUDIO_CHANGER_UNCLE, false],
])('a cut is not heard in a clip %s', async (_what, speed, audioChangeType, pitchShifts) => {
  const part = (start: number, duration: number, id: bigint) => ({
    ...clip(start, duration, speed),
    audioFilterParam: { audioChangeType, id },
  })
  const whole = await mix({ trackAssets: [part(0.3, 2, 1n)], pitchShifts }, 1)
  // Both parts join without a gap in the file and differ only in their `id`, which must not make
  // the voice start anew.
  const cut = [part(0.3, 0.7123, 1n), part(0.3 + 0.7123, 2 - 0.7123, 2n)]
  const sound = await mix({ trackAssets: cut, pitchShifts }, 1)
  // Compared sample by sample, since a click at the cut would be too short to change a measured
  // tone.
  expect(
    Math.max(...sound.map((value, index) => Math.abs(value - (whole[index] ?? 0)))),
  ).toBeLessThan(1e-4)
})

// Both second clips have the same 500 Hz; only the one that starts at 0.5 carries on where the
// first ends in the file.
test('behind a cut the volume changes without a hole, and another part of the file fades in', async () => {
  const quietest = async (second: ReturnType<typeof clip>) => {
    const sound = await mix({ trackAssets: [clip(0, 0.5), second] }, 1)
    // A hundredth of a second on either side of the cut: 960 samples, which are ten waves of 96.
    const around = sound.subarray(0.49 * sampleRate, 0.51 * sampleRate)
    // The peaks of each wave of 500 Hz.
    return Math.min(
      ...Array.from({ length: 10 }, (_, wave) =>
        Math.max(...around.subarray(wave * 96, (wave + 1) * 96)),
      ),
    )
  }
  expect(await quietest({ ...clip(0.5, 0.5), volume: 0.5 })).toBeGreaterThan(0.24)
  expect(await quietest(clip(1, 0.5))).toBeLessThan(0.2)
})

test('a moment of a clip is heard when it is seen, at any speed and with any voice', async () => {
  for (const audioChangeType of [
    AudioChangerType.AUDIO_CHANGER_NONE,
    AudioChangerType.AUDIO_CHANGER_UNCLE,
  ]) {
    const click = { ...clip(0, 2, 2), assetPath: beep, audioFilterParam: { audioChangeType } }
    const sound = await mix({ trackAssets: [click] }, 1)
    // The beep starts after one second of the file, so at speed 2 it is due at 0.5. If nothing is
    // loud enough, the index is -1 and the check below fails too.
    const start = sound.findIndex((value) => Math.abs(value) > 0.1) / sampleRate
    expect(Math.abs(start - 0.5)).toBeLessThan(0.02)
  }
})

test('pieces are the same wherever they are cut, and a jump leads where it says', async () => {
  const film = editedFilm(
    create(VideoEditorProjectSchema, { trackAssets: [clip(0, 4, 2)], pitchShifts: true }),
  )
  const whole = new Mixer(film)
  const [expected] = await whole.mix(0, sampleRate)
  const inPieces = new Mixer(film)
  const pieces: number[] = []
  // Each piece begins at the frame where the one before ended, so the mixer has to carry its state
  // across the calls.
  for (let frame = 0; frame < sampleRate; frame += 1000) {
    const [left] = await inPieces.mix(frame, 1000)
    pieces.push(...left)
  }
  // Exactly equal, without a tolerance.
  expect(pieces).toEqual([...expected])
  // Skips half a second. At speed 2, 1.5 seconds into the film is 3 seconds into the file, where
  // 1000 Hz is heard as 2000.
  const [after] = await inPieces.mix(1.5 * sampleRate, sampleRate / 10)
  expect(tonesIn(after)).toBe('2000 × 1')
  whole.close()
  inPieces.close()
})

// `tone` is what the voice makes of the 500 Hz in the file. The speed must not add to it, so the
// fast clip and the song at natural speed are held to the same number.
test.each<[voice: string, type: AudioChangerType, tone: number]>([
  ['a small creature', AudioChangerType.AUDIO_CHANGER_MINIONS, 841],
  ['a child', AudioChangerType.AUDIO_CHANGER_BADBOY, 667],
  ['an elderly man', AudioChangerType.AUDIO_CHANGER_UNCLE, 397],
  ['a young woman', AudioChangerType.AUDIO_CHANGER_CUTE, 630],
])('speaks with the voice of %s at any speed', async (_voice, audioChangeType, tone) => {
  const filter = { audioFilterParam: { audioChangeType } }
  const fast = await mix({ trackAssets: [{ ...clip(0, 2, 2), ...filter }] }, 1)
  const recorded = await mix({ audioAssets: [{ ...song(0, 1, 0), ...filter }] }, 1)
  for (const sound of [fast, recorded]) {
    // The middle half second, long enough to measure in steps of 2 Hz.
    const heard = toneOf(sound.subarray(sampleRate / 4, (sampleRate * 3) / 4))
    expect(Math.abs(heard - tone)).toBeLessThan(15)
  }
})

test.each([
  ['a robot', AudioChangerType.AUDIO_CHANGER_ROBOT],
  ['heavy machinery', AudioChangerType.AUDIO_CHANGER_HEAVY_MACHINERY],
  ['an echo', AudioChangerType.AUDIO_CHANGER_ECHO],
])('makes %s of a recording', async (_voice, audioChangeType) => {
  const recording = { ...song(0, 2, 0), assetPath: beep }
  const plain = await mix({ audioAssets: [recording] }, 2)
  const changed = await mix(
    { audioAssets: [{ ...recording, audioFilterParam: { audioChangeType } }] },
    2,
  )
  // These voices have no single tone to measure, so it is enough that the sound clearly differs
  // somewhere from the plain one.
  const difference = changed.map((value, index) => value - (plain[index] ?? 0))
  expect(Math.max(...difference)).toBeGreaterThan(0.1)
})

test('takes the noise out of a recording, as soon as the library for it can be loaded', async () => {
  const loudness = async (enableDenoise: boolean) => {
    const noisy = { ...clip(0, 2), assetPath: noise, audioFilterParam: { enableDenoise } }
    return Math.hypot(...(await mix({ trackAssets: [noisy] }, 2)).subarray(sampleRate))
  }
  // Only the first load fails. That mix has to be silent rather than noisy, and the next one has
  // to load the library again, so a failure may not be remembered.
  vi.spyOn(Rnnoise, 'load').mockRejectedValueOnce(new Error('no network'))
  expect(await loudness(true)).toBe(0)
  const clean = await loudness(true)
  expect(clean).toBeGreaterThan(0)
  expect(clean).toBeLessThan((await loudness(false)) / 10)
})

test('a decoder that hangs is freed when the mixer is closed', async () => {
  const open = new Set<AudioDecoder>()
  // Takes its input but never gives any sound, and its `flush` never settles. `open` holds the
  // decoders that are configured and not yet closed.
  class HangingDecoder extends AudioDecoder {
    override configure(config: AudioDecoderConfig) {
      open.add(this)
      super.configure(config)
    }
    override decode() {}
    override flush() {
      return new Promise<void>(() => {})
    }
    override close() {
      open.delete(this)
      super.close()
    }
  }
  const film = '/temporary/mixer/film.mp4'
  const picture = { width: 64, height: 64, paint() {} }
  await files.write(film, await drawVideo({ ...picture, seconds: 1, isLoud: () => true }))
  // Has to be in place before the mixer makes its decoder.
  vi.stubGlobal('AudioDecoder', HangingDecoder)
  onTestFinished(() => void vi.unstubAllGlobals())

  const trackAssets = [{ ...clip(0, 1), assetPath: film }]
  const mixer = new Mixer(editedFilm(create(VideoEditorProjectSchema, { trackAssets })))
  const mixing = mixer.mix(0, sampleRate)
  // Closing any earlier would prove nothing, as no decoder would be hanging yet.
  await expect.poll(() => open.size).toBe(1)
  mixer.close()
  // The pending mix has to settle although the decoder never answers; otherwise the test would run
  // into its time-out here.
  await mixing
  await expect.poll(() => open.size).toBe(0)
})
