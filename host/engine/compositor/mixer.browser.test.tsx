import { create, type MessageInitShape } from '@bufbuild/protobuf'
import { beforeAll, expect, test } from 'vitest'
import { Mixer, sampleRate } from '#host/engine/compositor/mixer.ts'
import { saveTones } from '#host/engine/compositor/sound/testing/tones.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { VideoTransitionType } from '#proto/gen/engine/clip_pb.js'
import { VideoEditorProjectSchema } from '#proto/gen/engine/project_pb.js'

startEngine()

/** Two seconds of 500 Hz, two of 1000 Hz and two of 2000 Hz, recorded at 44.1 kHz. */
const tones = '/temporary/mixer/tones.wav'
beforeAll(() => saveTones(tones, [500, 500, 1000, 1000, 2000, 2000]))

type Project = MessageInitShape<typeof VideoEditorProjectSchema>

const clip = (start: number, duration: number, assetSpeed = 1) => ({
  ...{ assetPath: tones, clippedRange: { start, duration }, assetSpeed, volume: 1 },
})
const song = (start: number, duration: number, at: number, shown = duration) => ({
  ...{ assetPath: tones, volume: 1 },
  ...{ clippedRange: { start, duration }, displayRange: { start: at, duration: shown } },
})
const mixed = { transitionParam: { type: VideoTransitionType.MIX, duration: 0.7 } }

/** The tone in the middle of each tenth of a second, with how often it comes in a row. */
async function heard(init: Project, seconds: number, from = 0): Promise<string> {
  const mixer = new Mixer(create(VideoEditorProjectSchema, init))
  const [left] = await mixer.mix(from, seconds * sampleRate)
  mixer.close()
  const runs: { tone: number; times: number }[] = []
  for (let time = 0; time < seconds - 0.05; time += 0.1) {
    const tone = toneOf(left.subarray((time + 0.02) * sampleRate, (time + 0.08) * sampleRate))
    const last = runs.at(-1)
    if (last?.tone === tone) last.times += 1
    else runs.push({ tone, times: 1 })
  }
  return runs.map(({ tone, times }) => `${tone} × ${times}`).join(', ')
}

/** In steps of 50 Hz; 0 where it is silent. */
function toneOf(samples: Float32Array): number {
  let crossings = 0
  if (!samples.some((value) => Math.abs(value) > 0.02)) return 0
  for (let index = 1; index < samples.length; index++) {
    if ((samples[index - 1] ?? 0) < 0 && (samples[index] ?? 0) >= 0) crossings += 1
  }
  return Math.round((crossings * sampleRate) / samples.length / 50) * 50
}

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
  expect(await heard(project, seconds)).toBe(expected)
})

test('two clips turn into one another while a transition mixes them', async () => {
  const trackAssets = [{ ...clip(0, 1), ...mixed }, clip(4, 1)]
  const project = create(VideoEditorProjectSchema, { trackAssets })
  const mixer = new Mixer(project)
  const [left] = await mixer.mix(0, 1.3 * sampleRate)
  mixer.close()
  const tone = (at: number) => toneOf(left.subarray(at * sampleRate, (at + 0.05) * sampleRate))
  expect([tone(0.1), tone(1.1)]).toEqual([500, 2000])
  const strength = (at: number) =>
    Math.max(...left.subarray(at * sampleRate, (at + 0.05) * sampleRate))
  expect(strength(0.6)).toBeGreaterThan(0.5)
})

test('pieces are the same wherever they are cut, and a jump leads where it says', async () => {
  const project = create(VideoEditorProjectSchema, {
    trackAssets: [clip(0, 4, 2)],
    pitchShifts: true,
  })
  const whole = new Mixer(project)
  const [expected] = await whole.mix(0, sampleRate)
  const inPieces = new Mixer(project)
  const pieces: number[] = []
  for (let frame = 0; frame < sampleRate; frame += 1000) {
    const [left] = await inPieces.mix((frame * 2) / sampleRate, 1000)
    pieces.push(...left)
  }
  expect(pieces).toEqual([...expected])
  const [after] = await inPieces.mix(3, sampleRate / 10)
  expect(toneOf(after)).toBe(2000)
  whole.close()
  inPieces.close()
})
