/** Finds elements at the playhead, and free space for new ones. */

import {
  assetIdOf,
  displayRangeOf,
  type ProjectElement,
} from '#app/pages/video_editor/project/project_element.ts'
import { checkDurationAvailable } from '#app/pages/video_editor/project/shortest_piece.ts'
import {
  checkKeyId,
  checkKeyType,
  type TrackDisplayKey,
  VideoEditorTrackType,
} from '#app/pages/video_editor/project/track_display_key.ts'
import * as VideoEditorTimeTool from '#app/pages/video_editor/project/video_editor_time.ts'
import {
  userTimeRange,
  type VideoEditorUserTimeRange,
} from '#app/pages/video_editor/project/video_editor_time_range.ts'
import type {
  PMVideoAudioAssetModel,
  PMVideoTrackAssetModel,
  VideoProjectWrapper,
} from '#proto/gen/saved_project_pb.js'

type Sounds = readonly PMVideoAudioAssetModel[]

interface TrackAndIndex {
  readonly clip: PMVideoTrackAssetModel | undefined
  readonly index: number
}

/**
 * The index of the visible clip at that engine time: on a cut the second one, at the end the last.
 */
export function clipIndexAt(
  clips: readonly PMVideoTrackAssetModel[],
  engineSeconds: number,
): number {
  const index = clips.findIndex((clip) => {
    const { startTime, duration } = displayRangeOf(clip)
    return engineSeconds < startTime + duration - kEpsilon
  })
  return index < 0 ? clips.length - 1 : index
}

/** Epsilon in seconds, for rounding errors in sums of times. */
const kEpsilon = 1e-4

/** The clip under the playhead, which is also the one in the preview. */
export function getCurrentTrackAndIndex(
  project: VideoProjectWrapper | undefined,
  time: VideoEditorUserTimeRange,
): TrackAndIndex {
  if (!project) return { clip: undefined, index: 0 }
  const { start } = VideoEditorTimeTool.changeToSDKTimeRange(time, project)
  const index = Math.max(0, clipIndexAt(project.trackAssets, start))
  return { clip: project.trackAssets[index], index }
}

interface Pointed {
  readonly selectedKey: TrackDisplayKey | undefined
  readonly currentTime: VideoEditorUserTimeRange
}

/** The selected clip, or the one under the playhead. */
export function getCurrentVideoTrack(
  project: VideoProjectWrapper | undefined,
  { selectedKey, currentTime }: Pointed,
): TrackAndIndex {
  if (checkKeyType(selectedKey) === VideoEditorTrackType.Video) {
    const id = checkKeyId(selectedKey)
    const index = project?.trackAssets.findIndex((clip) => assetIdOf(clip) === id) ?? -1
    if (index >= 0) return { clip: project?.trackAssets[index], index }
  }
  return getCurrentTrackAndIndex(project, currentTime)
}

/** The type of the sounds in a row. Rows without a type of their own have that of music. */
export const soundTypeOf = (row: VideoEditorTrackType): number => soundTypes.get(row) ?? 1

const soundTypes = new Map([
  [VideoEditorTrackType.MusicEffect, 2],
  [VideoEditorTrackType.Record, 3],
])

/** The sounds of one row. */
export const getAudioTypeList = (
  sounds: Sounds,
  row: VideoEditorTrackType,
): PMVideoAudioAssetModel[] => sounds.filter(({ type }) => type === soundTypeOf(row))

/** Sound effects and recordings share a row. */
export const getThirdRowDataList = (sounds: Sounds): PMVideoAudioAssetModel[] =>
  sounds.filter(({ type }) => type === 2 || type === 3)

export const currentSubTitle = (
  project: VideoProjectWrapper | undefined,
  time: VideoEditorUserTimeRange,
) => project?.subtitleAssets.find((subtitle) => contains(subtitle, time.start, project))

/** Seconds of user time from `start` to the next element of the row, or to the project's end. */
export function maxDurationWithCurrentTime(
  { start }: VideoEditorUserTimeRange,
  elements: readonly ProjectElement[],
  project: VideoProjectWrapper,
): number {
  const starts = elements.map((element) => VideoEditorTimeTool.userRangeOf(element, project).start)
  const next = Math.min(...starts.filter((other) => other > start))
  const end = Number.isFinite(next) ? next : userDuration(project)
  return userTimeRange(0, end - start).duration
}

/** Seconds of user time by which the element that begins at `start` can begin earlier. */
export function leftSideMoveDurationWithCheckTime(
  { start }: VideoEditorUserTimeRange,
  elements: readonly ProjectElement[],
  project: VideoProjectWrapper,
): number {
  const ends = elements.map((element) => VideoEditorTimeTool.userRangeOf(element, project).end)
  if (!ends.some((end) => end > start)) return 0
  const previous = Math.max(0, ...ends.filter((end) => end <= start))
  return userTimeRange(0, start - previous).duration
}

/** Whether something new can begin at the playhead, among the elements of its row. */
export function canAddAsset(
  project: VideoProjectWrapper,
  time: VideoEditorUserTimeRange,
  elements: readonly ProjectElement[],
): boolean {
  if (time.start < 0 || time.start >= userDuration(project)) return false
  if (elements.some((element) => contains(element, time.start, project))) return false
  return checkDurationAvailable(maxDurationWithCurrentTime(time, elements, project))
}

const userDuration = (project: VideoProjectWrapper) =>
  VideoEditorTimeTool.totalDurationInUserTime(project).duration

function contains(element: ProjectElement, time: number, project: VideoProjectWrapper): boolean {
  const { start, end } = VideoEditorTimeTool.userRangeOf(element, project)
  return start <= time && time <= end
}
