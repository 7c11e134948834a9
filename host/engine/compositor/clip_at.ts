/** Maps a time of a project to the clip that plays then, and to the time within its file. */

import { isOver, type PlacedClip, placeClips } from '#host/engine/compositor/timeline.ts'
import type { TrackAsset } from '#proto/gen/engine/clip_pb.js'

export interface ClipMoment {
  readonly clip: TrackAsset
  /** Into the clip's file. */
  readonly seconds: number
}

/** Shorter than any frame: so long before its end a clip shows its last frame. */
const lastMoment = 0.01

/** Clamped: before the beginning the first frame, after the end the last; null without clips. */
export function clipAt(clips: readonly TrackAsset[], seconds: number): ClipMoment | null {
  const placed = placeClips(clips)
  const now = placed.find((clip) => !isOver(clip, seconds)) ?? placed.at(-1)
  return now ? { clip: now.clip, seconds: fileSeconds(now, seconds) } : null
}

/** The time within the clip's file, after trim and reversal, for a time of the project. */
export function fileSeconds({ clip, start, mixed }: PlacedClip, seconds: number): number {
  const last = Math.max(0, (clip.clippedRange?.duration ?? 0) - lastMoment)
  const offset = Math.min(Math.max(0, seconds - start + mixed), last)
  return (clip.clippedRange?.start ?? 0) + (clip.isReversed ? last - offset : offset)
}
