/** Resamples sound with a windowed sinc filter: slower and lower, or faster and higher. */

import { type Stereo, silence } from '#host/engine/compositor/sound/stereo.ts'

/** The radius of the filter, in zero crossings of the sinc function. */
const zeroCrossings = 12
const pointsPerCrossing = 256

/** The filter's kernel over x, tabulated: sinc with a Hann window. */
const kernel = Float32Array.from({ length: zeroCrossings * pointsPerCrossing + 2 }, (_, index) => {
  const x = index / pointsPerCrossing
  if (x === 0) return 1
  if (x >= zeroCrossings) return 0
  return (Math.sin(Math.PI * x) / (Math.PI * x)) * Math.cos((Math.PI * x) / zeroCrossings / 2) ** 2
})

/** The radius of the kernel in frames, where `step` frames are taken for each new one. */
export function kernelRadius(step: number): number {
  return Math.ceil(zeroCrossings * Math.max(1, step)) + 1
}

/**
 * `count` new frames, the first at the place `start` in `sound`, each `step` further than the one
 * before. Frequencies above the new Nyquist limit are filtered out, against aliasing.
 */
export function resample(sound: Stereo, start: number, step: number, count: number): Stereo {
  const [left, right] = sound
  const resampled = silence(count)
  const [newLeft, newRight] = resampled
  const width = Math.max(1, step)
  const reach = zeroCrossings * width
  const scale = pointsPerCrossing / width
  for (let index = 0; index < count; index++) {
    const place = start + index * step
    const from = Math.max(0, Math.ceil(place - reach))
    const to = Math.min(left.length - 1, Math.floor(place + reach))
    let leftSum = 0
    let rightSum = 0
    for (let frame = from; frame <= to; frame++) {
      const distance = Math.abs(frame - place) * scale
      const point = distance | 0
      const before = kernel[point] as number
      const weight = before + ((kernel[point + 1] as number) - before) * (distance - point)
      leftSum += (left[frame] as number) * weight
      rightSum += (right[frame] as number) * weight
    }
    newLeft[index] = leftSum / width
    newRight[index] = rightSum / width
  }
  return resampled
}
