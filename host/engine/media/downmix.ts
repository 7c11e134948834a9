/** Two channels out of any number. */

import { AudioSample } from 'mediabunny'

type TwoChannels = readonly [left: Float32Array, right: Float32Array]

/**
 * Mono is heard on both sides; of more than two channels the third is the centre, where voices are.
 */
export function downmixed(sample: AudioSample): TwoChannels {
  const { numberOfFrames, numberOfChannels } = sample
  const plane = (planeIndex: number) => {
    const samples = new Float32Array(numberOfFrames)
    sample.copyTo(samples, { planeIndex, format: 'f32-planar' })
    return samples
  }
  const left = plane(0)
  if (numberOfChannels === 1) return [left, left]
  const right = plane(1)
  if (numberOfChannels === 2) return [left, right]
  const middle = plane(2)
  const withMiddle = (side: Float32Array) =>
    side.map((value, index) => value + Math.SQRT1_2 * (middle[index] ?? 0))
  return [withMiddle(left), withMiddle(right)]
}

/** `timestamp`: seconds. */
export function stereoSample(
  [left, right]: TwoChannels,
  { sampleRate, timestamp }: { readonly sampleRate: number; readonly timestamp: number },
): AudioSample {
  const data = new Float32Array(left.length * 2)
  data.set(left)
  data.set(right, left.length)
  return new AudioSample({ data, format: 'f32-planar', numberOfChannels: 2, sampleRate, timestamp })
}

/** The sample itself if it has no more than two channels; otherwise it is closed. */
export function inStereo(sample: AudioSample): AudioSample {
  if (sample.numberOfChannels <= 2) return sample
  const stereo = stereoSample(downmixed(sample), sample)
  sample.close()
  return stereo
}
