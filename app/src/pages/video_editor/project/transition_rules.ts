/** How long transitions are, and which clips are long enough for them. */

import { clipRangeOf } from '#app/pages/video_editor/project/project_element.ts'
import { changed } from '#proto/changed.ts'
import { type TransitionParam, VideoTransitionType } from '#proto/gen/engine/clip_pb.js'
import type { PMVideoTrackAssetModel } from '#proto/gen/saved_project_pb.js'

/** Seconds for which a transition shows both of its clips. */
export const kTransitionOverlap = 0.7

/** Transitions that show one clip after the other; only these fit the head and the tail. */
export const headerTailerType: ReadonlySet<VideoTransitionType> = new Set([
  VideoTransitionType.NONE,
  VideoTransitionType.FADE_BLACK,
  VideoTransitionType.FADE_WHITE,
])

/** Seconds by which the transition shortens the project. */
export const getTransitionDuration = (transition: TransitionParam | undefined): number =>
  headerTailerType.has(transition?.type ?? VideoTransitionType.NONE) ? 0 : kTransitionOverlap

/** Whether the clip lasts longer than the transition behind it. */
export const isVideoAssetDurationEnoughForTransition = (clip: PMVideoTrackAssetModel): boolean =>
  clipRangeOf(clip).duration > (clip.transitionParam?.duration ?? 0) * clip.speed

/** Takes away the transitions that have lost a clip, or for which a clip has become too short. */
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

/** Otherwise nothing that can be seen is left of a clip on the timeline. */
export const outlastsOverlap = (seconds: number): boolean => seconds - kTransitionOverlap > 0.005
