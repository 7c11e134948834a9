/**
 * The editor's two clocks. Engine time lays the clips end to end at their natural speed; user time,
 * which the timeline shows, counts each clip as long as it lasts at its own speed. The saved project
 * is kept in engine time.
 */

interface VideoEditorTimeRange {
  /** Seconds, cut to hundredths. */
  readonly start: number
  readonly duration: number
  readonly end: number
}

export interface VideoEditorUserTimeRange extends VideoEditorTimeRange {
  readonly clock: 'user'
}

export interface VideoEditorSDKTimeRange extends VideoEditorTimeRange {
  readonly clock: 'engine'
}

export const userTimeRange = (start: number, duration: number): VideoEditorUserTimeRange => ({
  clock: 'user',
  ...timeRange(start, duration),
})

export const sdkTimeRange = (start: number, duration: number): VideoEditorSDKTimeRange => ({
  clock: 'engine',
  ...timeRange(start, duration),
})

function timeRange(start: number, duration: number): VideoEditorTimeRange {
  const range = { start: toHundredths(start), duration: toHundredths(duration) }
  return { ...range, end: ((range.start + range.duration) * 100) / 100 }
}

/**
 * Towards zero. A second cut can take another hundredth, as of 1.15: times are compared with
 * tolerance, unless both come from the same calculation.
 */
const toHundredths = (seconds: number) => Math.trunc(seconds * 100) / 100
