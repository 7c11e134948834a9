/** Lays out the clips of a project on the timeline, in project time. */

import type { TrackAsset } from '#proto/gen/engine/clip_pb.js'
import { getTransitionDuration } from '#proto/transition_overlap.ts'

/** All times are seconds. */
export interface PlacedClip {
  readonly clip: TrackAsset
  /** Where the transition from the clip before ends. */
  readonly start: number
  /** Where the transition to the next clip ends. */
  readonly end: number
  /** The overlap with the clip before, in seconds. */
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

/** Tolerance in seconds for rounding errors in sums of times. */
export const epsilon = 1e-4

export const isOver = ({ end }: PlacedClip, seconds: number) => seconds > end - epsilon
