/** When the clips of a project follow one another, in the project's own time. */

import type { TrackAsset } from '#proto/gen/engine/clip_pb.js'
import { getTransitionDuration } from '#proto/transition_overlap.ts'

/** All times are seconds. */
export interface PlacedClip {
  readonly clip: TrackAsset
  /** From here on the clip is alone. */
  readonly start: number
  /** Where the next clip begins to be alone. */
  readonly end: number
  /** For so long before its start the clip is mixed with the end of the one before it. */
  readonly mixed: number
}

/**
 * A project's time runs at the natural speed of its clips, at whatever speed they are played: while
 * a clip of speed 2 plays, two seconds pass in one.
 */
export function placeClips(clips: readonly TrackAsset[]): PlacedClip[] {
  let start = 0
  return clips.map((clip, index) => {
    const mixed = getTransitionDuration(clips[index - 1]?.transitionParam)
    const end = start + Math.max(0, (clip.clippedRange?.duration ?? 0) - mixed)
    const placed = { clip, start, end, mixed }
    start = end
    return placed
  })
}

/** Seconds: times are sums, and never quite exact. */
export const epsilon = 1e-4

export const isOver = ({ end }: PlacedClip, seconds: number) => seconds > end - epsilon
