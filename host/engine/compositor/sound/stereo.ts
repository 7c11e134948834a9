/** Pieces of sound as they are mixed: two channels of equal length. */

export type Stereo = readonly [left: Float32Array, right: Float32Array]

/** Of all sound that is mixed. */
export const sampleRate = 48_000

export const silence = (frames: number): Stereo => [
  new Float32Array(frames),
  new Float32Array(frames),
]
