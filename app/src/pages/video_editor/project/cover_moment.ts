/**
 * The moment that the user has chosen for the cover. It is bound to its clip, and stored as a time
 * of the clip's file, as for other bound elements. Without the clip, the cover is the first frame
 * of the project.
 */

import { create } from '@bufbuild/protobuf'
import {
  assetIdOf,
  clipRangeOf,
  displayRangeOf,
  withDisplayRange,
} from '#app/pages/video_editor/project/project_element.ts'
import { clipIndexAt } from '#app/pages/video_editor/project/timeline_lookups.ts'
import { changed } from '#proto/changed.ts'
import {
  type PMVideoCoverModel,
  PMVideoCoverModelSchema,
  type VideoProjectWrapper,
} from '#proto/gen/saved_project_pb.js'
import { getTransitionDuration } from '#proto/transition_overlap.ts'

type Clips = VideoProjectWrapper['trackAssets']

/** Seconds; shorter than any frame. */
const kWithinFrame = 0.01

/** Seconds of engine time. */
export function coverTimeOf({ coverModel, trackAssets }: VideoProjectWrapper): number {
  const index = trackAssets.findIndex((clip) => assetIdOf(clip) === coverModel?.bindTrackId)
  const clip = trackAssets[index]
  if (!coverModel || !clip) return 0
  const { startTime, duration } = displayRangeOf(clip)
  const inClip = displayRangeOf(coverModel).startTime - fileTimeAtStart(trackAssets, index)
  return startTime + Math.max(0, Math.min(inClip, duration - kWithinFrame))
}

/**
 * Binds the cover to the clip at that engine time. At 0 it is unbound: the project's first frame.
 */
export function withCoverTime(
  cover: PMVideoCoverModel,
  seconds: number,
  clips: Clips,
): PMVideoCoverModel {
  const index = seconds > 0 ? clipIndexAt(clips, seconds) : -1
  const clip = clips[index]
  if (!clip) return changed(cover, { bindTrackId: 0n })
  const inFile = fileTimeAtStart(clips, index) + seconds - displayRangeOf(clip).startTime
  return changed(withDisplayRange(cover, { startTime: inFile, duration: 0 }), {
    bindTrackId: assetIdOf(clip),
  })
}

/** Binds the cover of an older draft, which has only an engine time. */
export function withBoundCover(project: VideoProjectWrapper): VideoProjectWrapper {
  const cover = project.coverModel
  if (!cover || cover.bindTrackId || cover.coverTimeInSDK === 0) return project
  return changed(project, {
    coverModel: withCoverTime(cover, cover.coverTimeInSDK, project.trackAssets),
  })
}

/**
 * The time in the clip's file at its start on the timeline, where the transition before it has
 * ended.
 */
export const fileTimeAtStart = (clips: Clips, index: number): number => {
  const clip = clips[index]
  const shown = getTransitionDuration(clips[index - 1]?.transitionParam)
  return clip ? clipRangeOf(clip).startTime + shown : 0
}

/**
 * Binds the cover to the new piece if its moment lies there. `end` is a time of the clip's file.
 */
export function coverAfterCut(
  cover: PMVideoCoverModel | undefined,
  { clipId, newId, end }: { readonly clipId: bigint; readonly newId: bigint; readonly end: number },
): PMVideoCoverModel | undefined {
  const isCut = cover?.bindTrackId === clipId && displayRangeOf(cover).startTime < end
  return isCut ? changed(cover, { bindTrackId: newId }) : cover
}

export const noCover = create(PMVideoCoverModelSchema)
