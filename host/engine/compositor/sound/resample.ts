/** Plays recorded sound at another rate: slower and lower, or faster and higher. */

import { type Stereo, silence } from '#host/engine/compositor/sound/stereo.ts'

/** How many waves of the highest tone are looked at on each side of a moment. */
const waves = 12
const pointsPerWave = 256

/** A windowed sine curve over x: where sampled sound has its strength between two samples. */
const curve = Float32Array.from({ length: waves * pointsPerWave + 2 }, (_, index) => {
  const x = index / pointsPerWave
  if (x === 0) return 1
  if (x >= waves) return 0
  return (Math.sin(Math.PI * x) / (Math.PI * x)) * Math.cos((Math.PI * x) / waves / 2) ** 2
})

/** So far around a moment sound is needed, where `step` frames are taken for each new one. */
export function reachOf(step: number): number {
  return Math.ceil(waves * Math.max(1, step)) + 1
}

/**
 * `count` new frames, the first at the place `start` in `sound`, each `step` further than the one
 * before. Tones that the new rate cannot carry are left out.
 */
export function resample(sound: Stereo, start: number, step: number, count: number): Stereo {
  const [left, right] = sound
  const resampled = silence(count)
  const [newLeft, newRight] = resampled
  const width = Math.max(1, step)
  const reach = waves * width
  const scale = pointsPerWave / width
  for (let index = 0; index < count; index++) {
    const place = start + index * step
    const from = Math.max(0, Math.ceil(place - reach))
    const to = Math.min(left.length - 1, Math.floor(place + reach))
    let leftSum = 0
    let rightSum = 0
    for (let frame = from; frame <= to; frame++) {
      const distance = Math.abs(frame - place) * scale
      const point = distance | 0
      const before = curve[point] as number
      const weight = before + ((curve[point + 1] as number) - before) * (distance - point)
      leftSum += (left[frame] as number) * weight
      rightSum += (right[frame] as number) * weight
    }
    newLeft[index] = leftSum / width
    newRight[index] = rightSum / width
  }
  return resampled
}
