/**
 * The moment that the user has chosen for the cover. It belongs to its clip: it moves with the clip, and
 * without the clip the cover is the project's first picture. Like other bound elements, the cover keeps
 * it as a time of the clip's file.
 */

import { create } from '@bufbuild/protobuf'
import {
  assetIdOf,
  clipRangeOf,
  displayRangeOf,
  withDisplayRange,
} from '#app/pages/video_editor/project/project_element.ts'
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

/** The cover with the moment at that engine time. At the very start it is the first picture, of whatever clip. */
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

/** Earlier versions kept the cover's engine time alone. */
export function withBoundCover(project: VideoProjectWrapper): VideoProjectWrapper {
  const cover = project.coverModel
  if (!cover || cover.bindTrackId || cover.coverTimeInSDK === 0) return project
  return changed(project, {
    coverModel: withCoverTime(cover, cover.coverTimeInSDK, project.trackAssets),
  })
}

/** The clip that is seen at that engine time: between two clips the second, at the end the last. */
export function clipIndexAt(clips: Clips, seconds: number): number {
  const index = clips.findIndex((clip) => {
    const { startTime, duration } = displayRangeOf(clip)
    return seconds < startTime + duration - kWithinFrame / 2
  })
  return index < 0 ? clips.length - 1 : index
}

/** What the transition from the clip before has shown already lies before the clip's place. */
export const fileTimeAtStart = (clips: Clips, index: number): number => {
  const clip = clips[index]
  const shown = getTransitionDuration(clips[index - 1]?.transitionParam)
  return clip ? clipRangeOf(clip).startTime + shown : 0
}

/** After a cut: the piece with the new id ends there in the clip's file. */
export function coverAfterCut(
  cover: PMVideoCoverModel | undefined,
  { clipId, newId, end }: { readonly clipId: bigint; readonly newId: bigint; readonly end: number },
): PMVideoCoverModel | undefined {
  const isCut = cover?.bindTrackId === clipId && displayRangeOf(cover).startTime < end
  return isCut ? changed(cover, { bindTrackId: newId }) : cover
}

export const noCover = create(PMVideoCoverModelSchema)
