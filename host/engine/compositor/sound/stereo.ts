/** Sound as it is mixed: planar stereo at a sample rate of 48 kHz. */

export type Stereo = readonly [left: Float32Array, right: Float32Array]

export const sampleRate = 48_000

export const silence = (frames: number): Stereo => [
  new Float32Array(frames),
  new Float32Array(frames),
]

/** A recording at its natural speed, read sequentially. */
export interface Recorded {
  /**
   * Frames from `start` up to `end`, silent before the first and after the last. Each read begins
   * at or after the start of the one before it.
   */
  read(start: number, end: number): Promise<Stereo>
  close(): Promise<void>
}
