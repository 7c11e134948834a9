/**
 * Converts between engine time and user time. A moment between two clips belongs to the first of
 * them; moments past the end become the end.
 */

import {
  clipRangeOf,
  displayRangeOf,
  type ProjectElement,
} from '#app/pages/video_editor/project/project_element.ts'
import {
  sdkTimeRange,
  userTimeRange,
  type VideoEditorSDKTimeRange,
  type VideoEditorUserTimeRange,
} from '#app/pages/video_editor/project/video_editor_time_range.ts'
import type { PMTimeRangeModel } from '#proto/gen/saved_element_pb.js'
import type { PMVideoTrackAssetModel, VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

type Clips = readonly PMVideoTrackAssetModel[]
type Project = Pick<VideoProjectWrapper, 'trackAssets'>

/** Seconds of user time. */
export const oneFrameTime = 1 / 30

/** Minutes and seconds. The minutes of long projects go on counting: 62:05. */
export function timeFormatter(time: number): string {
  const seconds = Math.trunc(time)
  return [Math.floor(seconds / 60), seconds % 60]
    .map((part) => String(part).padStart(2, '0'))
    .join(':')
}

export const totalDurationInUserTime = ({ resDuration, trackAssets }: VideoProjectWrapper) =>
  userTimeRange(0, realCurrentTime(resDuration, trackAssets).start)

/** The duration of the clip's whole file at the clip's speed, in seconds. */
export const trackDurationInUserTime = (clip: PMVideoTrackAssetModel): number =>
  (clip.base?.duration ?? 0) / speedOf(clip)

/** The used part of the clip's file, at the clip's speed. */
export function trackClipRangeInUserTime(clip: PMVideoTrackAssetModel): VideoEditorUserTimeRange {
  const { startTime, duration } = clipRangeOf(clip)
  const start = userTimeRange(startTime / speedOf(clip), 0).start
  const end = userTimeRange((startTime + duration) / speedOf(clip), 0).start
  return userTimeRange(start, end - start)
}

export const displayRangeInSDKTime = ({ startTime, duration }: PMTimeRangeModel) =>
  sdkTimeRange(startTime, duration)

export const displayRangeInUserTime = (
  { startTime, duration }: PMTimeRangeModel,
  { trackAssets }: Project,
): VideoEditorUserTimeRange => userTimeBetween(startTime, startTime + duration, trackAssets)

/** The place of an element in user time. It is cached until the clips change. */
export function userRangeOf(
  element: ProjectElement,
  { trackAssets }: Project,
): VideoEditorUserTimeRange {
  const ranges = userRanges.get(trackAssets) ?? new WeakMap()
  userRanges.set(trackAssets, ranges)
  const range =
    ranges.get(element) ?? displayRangeInUserTime(displayRangeOf(element), { trackAssets })
  ranges.set(element, range)
  return range
}

const userRanges = new WeakMap<Clips, WeakMap<ProjectElement, VideoEditorUserTimeRange>>()

export const changeToUserTimeRange = (
  { start, end }: VideoEditorSDKTimeRange,
  { trackAssets }: Project,
): VideoEditorUserTimeRange => userTimeBetween(start, end, trackAssets)

export function changeToSDKTimeRange(
  range: VideoEditorUserTimeRange,
  { trackAssets }: Project,
): VideoEditorSDKTimeRange {
  const start = changeCurrentTimeToTrue(range.start, trackAssets).start
  const end = changeCurrentTimeToTrue(range.end, trackAssets).start
  return sdkTimeRange(start, end - start)
}

/** From engine time to user time. */
export function realCurrentTime(engineSeconds: number, clips: Clips): VideoEditorUserTimeRange {
  if (engineSeconds === 0) return userTimeRange(0, 0)
  let left = engineSeconds
  let passed = 0
  for (const clip of clips) {
    const { duration } = displayRangeOf(clip)
    if (left <= duration) return userTimeRange(passed + left / speedOf(clip), 0)
    left -= duration
    passed += duration / speedOf(clip)
  }
  return userTimeRange(passed, 0)
}

/** From user time to engine time. */
export function changeCurrentTimeToTrue(
  userSeconds: number,
  clips: Clips,
): VideoEditorSDKTimeRange {
  if (userSeconds === 0) return sdkTimeRange(0, 0)
  let left = userSeconds
  let passed = 0
  for (const clip of clips) {
    const { duration } = displayRangeOf(clip)
    const userDuration = duration / speedOf(clip)
    if (left <= userDuration) return sdkTimeRange(passed + left * speedOf(clip), 0)
    left -= userDuration
    passed += duration
  }
  return sdkTimeRange(passed, 0)
}

function userTimeBetween(from: number, to: number, clips: Clips): VideoEditorUserTimeRange {
  const start = realCurrentTime(from, clips).start
  return userTimeRange(start, realCurrentTime(to, clips).start - start)
}

/** The speed of a clip; 1 if it was never set. */
const speedOf = ({ speed }: PMVideoTrackAssetModel) => speed || 1
