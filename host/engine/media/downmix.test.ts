/*
 * Mixes samples in which the third channel alone has sound, and expects it equally on the left and
 * the right, with rate and time kept.
 */
import { AudioSample } from 'mediabunny'
import { expect, test } from 'vitest'
import { inStereo } from '#host/engine/media/downmix.ts'

test.each([3, 5, 6, 7, 8])(
  'the centre of %i channels, the voices, is heard on both sides',
  (channels) => {
    const frames = 10
    // Planar data holds one channel after the other: values 20 to 29 are the third.
    const data = new Float32Array(frames * channels).fill(0.5, 2 * frames, 3 * frames)
    const form = { format: 'f32-planar', sampleRate: 44_100, timestamp: 2 } as const
    const stereo = inStereo(new AudioSample({ data, numberOfChannels: channels, ...form }))
    expect(stereo).toMatchObject({ numberOfChannels: 2, sampleRate: 44_100, timestamp: 2 })
    for (const planeIndex of [0, 1]) {
      const heard = new Float32Array(frames)
      stereo.copyTo(heard, { planeIndex, format: 'f32-planar' })
      // 0 + 0.5 × √½ ≈ 0.354.
      expect(heard[5]).toBeCloseTo(0.35, 2)
    }
  },
)
