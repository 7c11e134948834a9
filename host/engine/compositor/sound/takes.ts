/** Finds the clips that sound on over a cut. */

import { epsilon, type PlacedClip } from '#host/engine/compositor/timeline.ts'
import type { TrackAsset } from '#proto/gen/engine/clip_pb.js'

/** Clips that play the same file without a break, such as the halves of one that was cut. */
export type Take = readonly [PlacedClip, ...PlacedClip[]]

/** A take is heard as one sound: a cut neither fades nor starts its voice or its decoder anew. */
export function takesOf(clips: readonly PlacedClip[]): Take[] {
  const takes: Take[] = []
  for (const clip of clips) {
    const last = takes.at(-1)
    if (last && goesOn(last, clip)) takes.splice(-1, 1, [...last, clip])
    else takes.push([clip])
  }
  return takes
}

const goesOn = ([first]: Take, next: PlacedClip) =>
  next.mixed === 0 &&
  Math.abs(fileOffset(next) - fileOffset(first)) < epsilon &&
  soundKey(next.clip) === soundKey(first.clip)

/**
 * Seconds from a time of the project, after the transition, to the place in the clip's file that is
 * heard then.
 */
export const fileOffset = ({ clip, start, mixed }: PlacedClip) =>
  (clip.clippedRange?.start ?? 0) - (start - mixed)

/** Equal for clips that differ in nothing but how loud they are. */
function soundKey(clip: TrackAsset): string {
  const { audioChangeType = 0, enableDenoise, enableFade } = clip.audioFilterParam ?? {}
  const filter = [audioChangeType, Boolean(enableDenoise), Boolean(enableFade)]
  return JSON.stringify([clip.assetPath, clip.assetSpeed, volumeOf(clip) > 0, ...filter])
}

/** Reversed clips are silent. */
export const volumeOf = ({ isReversed, volume }: TrackAsset) => (isReversed ? 0 : volume)
