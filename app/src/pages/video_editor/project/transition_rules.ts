/** Decides which clips are long enough for their transitions. */

import { clipRangeOf } from '#app/pages/video_editor/project/project_element.ts'
import { changed } from '#proto/changed.ts'
import type { PMVideoTrackAssetModel } from '#proto/gen/saved_project_pb.js'
import { getTransitionDuration, kTransitionOverlap } from '#proto/transition_overlap.ts'

/** Whether the clip lasts longer than the transition after it. */
const isVideoAssetDurationEnoughForTransition = (clip: PMVideoTrackAssetModel): boolean =>
  clipRangeOf(clip).duration > (clip.transitionParam?.duration ?? 0) * clip.speed

/** Removes transitions that have lost a clip, or have a clip that is now too short. */
export const updateTransition = (
  clips: readonly PMVideoTrackAssetModel[],
): readonly PMVideoTrackAssetModel[] =>
  clips.map((clip, index) =>
    clip.transitionParam && !fits(clip, index, clips[index + 1])
      ? changed(clip, { transitionParam: undefined })
      : clip,
  )

function fits(
  clip: PMVideoTrackAssetModel,
  index: number,
  next: PMVideoTrackAssetModel | undefined,
): boolean {
  if ((index === 0 || !next) && !isVideoAssetDurationEnoughForTransition(clip)) return false
  if (getTransitionDuration(clip.transitionParam) === 0) return true
  if (!next || !outlastsOverlap(clipRangeOf(next).duration)) return false
  return index === 0 || (outlastsOverlap(clipRangeOf(clip).duration) && clip.trackType !== 2)
}

/** Whether a clip of that length stays visible on the timeline beside a transition. */
export const outlastsOverlap = (seconds: number): boolean => seconds - kTransitionOverlap > 0.005
