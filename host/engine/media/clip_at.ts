/** Which clip of a project plays at a time, and what of its file. */

import {
  type TrackAsset,
  type TransitionParam,
  VideoTransitionType,
} from '#proto/gen/engine/clip_pb.js'

export interface ClipMoment {
  readonly clip: TrackAsset
  /** Into the clip's file. */
  readonly seconds: number
}

/** Shorter than any frame: so long before its end a clip shows its last one. */
const lastMoment = 0.01

/**
 * A project's time runs at the natural speed of its clips, at whatever speed they are played. Before
 * the beginning there is the first picture, after the end the last; null without clips.
 */
export function clipAt(clips: readonly TrackAsset[], seconds: number): ClipMoment | null {
  let start = 0
  for (const [index, clip] of clips.entries()) {
    const mixed = overlap(clips[index - 1]?.transitionParam)
    const length = clip.clippedRange?.duration ?? 0
    const end = start + length - mixed
    if (seconds < end || index === clips.length - 1) {
      const last = Math.max(0, length - lastMoment)
      const offset = Math.min(Math.max(0, seconds - start + mixed), last)
      const clipStart = clip.clippedRange?.start ?? 0
      return { clip, seconds: clipStart + (clip.isReversed ? last - offset : offset) }
    }
    start = end
  }
  return null
}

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
