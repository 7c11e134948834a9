/** Sound as it is mixed: two channels of equal length, 48,000 frames a second. */

export type Stereo = readonly [left: Float32Array, right: Float32Array]

export const sampleRate = 48_000

export const silence = (frames: number): Stereo => [
  new Float32Array(frames),
  new Float32Array(frames),
]

/** A recording at its natural speed, read from its beginning towards its end. */
export interface Recorded {
  /**
   * Frames from `start` up to `end`, silent before the first and after the last. Each reading begins
   * at or after the beginning of the one before it.
   */
  read(start: number, end: number): Promise<Stereo>
  close(): Promise<void>
}
