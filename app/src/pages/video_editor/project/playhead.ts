/** Places the playhead so that the preview shows the clip that the user is editing. */

import {
  assetIdOf,
  clipRangeOf,
  displayRangeOf,
} from '#app/pages/video_editor/project/project_element.ts'
import { getCurrentTrackAndIndex } from '#app/pages/video_editor/project/timeline_lookups.ts'
import {
  changeToSDKTimeRange,
  oneFrameTime,
  realCurrentTime,
  totalDurationInUserTime,
  userRangeOf,
} from '#app/pages/video_editor/project/video_editor_time.ts'
import {
  userTimeRange,
  type VideoEditorUserTimeRange,
} from '#app/pages/video_editor/project/video_editor_time_range.ts'
import type { PMVideoTrackAssetModel, VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'
import { kTransitionOverlap } from '#proto/transition_overlap.ts'

/** Epsilon in seconds; shorter than any frame. */
export const kJustInside = 0.001
/** Epsilon in seconds, for rounding errors: many edits in a row must not move the playhead. */
const kRounding = 1e-5

/**
 * The moment nearest to `time` at which the preview shows the clip with this index, and nothing of
 * the next: neither on a cut nor in the transition behind the clip.
 */
export function momentInClip(
  project: VideoProjectWrapper,
  index: number,
  { start: time }: VideoEditorUserTimeRange,
): VideoEditorUserTimeRange {
  const clip = project.trackAssets[index]
  if (!clip) return userTimeRange(time, 0)
  const { start, end } = userRangeOf(clip, project)
  const first = index === 0 ? 0 : start + kJustInside
  const transition = clip.transitionParam?.type ? kTransitionOverlap / (clip.speed || 1) : 0
  const isEnd = index === project.trackAssets.length - 1 && transition === 0
  const last = isEnd ? end : end - transition - oneFrameTime
  return userTimeRange(Math.max(first, Math.min(time, last)), 0)
}

/**
 * The playhead after an edit: at the same picture of its clip or, if that has been trimmed away, at
 * the nearest one. If clips were added, removed or moved, it keeps its time.
 */
export function playheadAfterEdit(
  time: VideoEditorUserTimeRange,
  before: VideoProjectWrapper,
  after: VideoProjectWrapper,
): VideoEditorUserTimeRange {
  if (after.trackAssets === before.trackAssets) return time
  const kept = hasSameClips(before, after) ? samePicture(time, before, after) : time
  const { duration: end } = totalDurationInUserTime(after)
  const start = Math.min(kept.start, end)
  return Math.abs(start - time.start) < kRounding ? time : userTimeRange(start, 0)
}

const hasSameClips = ({ trackAssets: before }: VideoProjectWrapper, after: VideoProjectWrapper) =>
  before.length === after.trackAssets.length &&
  after.trackAssets.every((clip, index) => assetIdOf(clip) === assetIdOf(before[index] ?? clip))

function samePicture(
  time: VideoEditorUserTimeRange,
  before: VideoProjectWrapper,
  after: VideoProjectWrapper,
): VideoEditorUserTimeRange {
  const { clip: old, index } = getCurrentTrackAndIndex(before, time)
  const clip = after.trackAssets[index]
  if (!old || !clip) return time
  const inFile = changeToSDKTimeRange(time, before).start - fileStart(old)
  const moved = realCurrentTime(fileStart(clip) + inFile, after.trackAssets)
  const isThere =
    fileStart(clip) + inFile >= displayRangeOf(clip).startTime &&
    getCurrentTrackAndIndex(after, moved).index === index
  return isThere ? moved : momentInClip(after, index, moved)
}

/** Engine time at which the clip's file would begin, if all of it were used. */
function fileStart(clip: PMVideoTrackAssetModel): number {
  const { startTime, duration } = displayRangeOf(clip)
  // The timeline shows a clip from the end of the transition before it.
  return startTime + duration - clipRangeOf(clip).startTime - clipRangeOf(clip).duration
}
