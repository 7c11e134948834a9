/**
 * The editor's two clocks. Engine time lays the clips end to end at their natural speed; user time,
 * which the timeline shows, counts each clip as long as it lasts at its own speed. The saved
 * project is kept in engine time.
 */

interface VideoEditorTimeRange {
  /** Seconds. */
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
  const range = { start: exact(start), duration: exact(duration) }
  return { ...range, end: exact(range.start + range.duration) }
}

/**
 * Rounds to microseconds, which is exact enough for every frame, and makes times equal that were
 * computed in different ways.
 */
const exact = (seconds: number) => Math.round(seconds * 1e6) / 1e6
