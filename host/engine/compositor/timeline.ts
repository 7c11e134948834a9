/** When the clips of a project follow one another, in the project's own time. */

import {
  type TrackAsset,
  type TransitionParam,
  VideoTransitionType,
} from '#proto/gen/engine/clip_pb.js'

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
    const mixed = overlap(clips[index - 1]?.transitionParam)
    const end = start + Math.max(0, (clip.clippedRange?.duration ?? 0) - mixed)
    const placed = { clip, start, end, mixed }
    start = end
    return placed
  })
}

/** Seconds: times are sums, and never quite exact. */
export const inexact = 1e-4

export const isOver = ({ end }: PlacedClip, seconds: number) => seconds > end - inexact

/** How long a transition mixes the end of its clip with the beginning of the next. */
function overlap(transition: TransitionParam | undefined): number {
  switch (transition?.type) {
    case undefined:
    case VideoTransitionType.NONE:
    case VideoTransitionType.FADE_BLACK:
    case VideoTransitionType.FADE_WHITE:
      return 0
    default:
      return 0.7
  }
}
