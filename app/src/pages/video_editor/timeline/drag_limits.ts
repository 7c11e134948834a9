/** How far the edges of the timeline's elements can be dragged, in seconds of user time. */

import { elementOfKey } from '#app/pages/video_editor/editing/selection.ts'
import type { Edge } from '#app/pages/video_editor/project/edits/trim_clip.ts'
import {
  clipRangeOf,
  findById,
  type ProjectElement,
} from '#app/pages/video_editor/project/project_element.ts'
import { kShortestPiece } from '#app/pages/video_editor/project/shortest_piece.ts'
import {
  getAudioTypeList,
  leftSideMoveDurationWithCheckTime,
  maxDurationWithCurrentTime,
} from '#app/pages/video_editor/project/timeline_lookups.ts'
import {
  checkKeyId,
  checkKeyType,
  type TrackDisplayKey,
  VideoEditorTrackType,
} from '#app/pages/video_editor/project/track_display_key.ts'
import {
  trackClipRangeInUserTime,
  trackDurationInUserTime,
  userRangeOf,
} from '#app/pages/video_editor/project/video_editor_time.ts'
import {
  type PMVideoTrackAssetModel,
  PMVideoTrackAssetType,
  type VideoProjectWrapper,
} from '#proto/gen/saved_project_pb.js'

export interface DragLimits {
  /** The largest distance outwards. */
  readonly most: number
  /** The largest distance inwards, as a negative number. */
  readonly least: number
  /** Whether the limit is the end of the file, rather than the room on the timeline. */
  readonly isEndOfFile?: boolean
}

/** Undefined if the project has no such element. */
export function dragLimits(
  project: VideoProjectWrapper,
  key: TrackDisplayKey,
  edge: Edge,
): DragLimits | undefined {
  const { Video, Music, SubTitle, VideoEffect } = VideoEditorTrackType
  const row = checkKeyType(key)
  const clip = row === Video ? findById(project.trackAssets, checkKeyId(key)) : undefined
  if (clip) return clipLimits(project, clip, edge)
  const element = elementOfKey(project, key)
  if (!element) return undefined
  // Elements of these rows cannot overlap; sound effects and recordings can.
  const neighbours = new Map<VideoEditorTrackType, readonly ProjectElement[]>([
    [Music, getAudioTypeList(project.audioAssets, Music)],
    [SubTitle, project.subtitleAssets],
    [VideoEffect, project.videoEffects],
  ]).get(row)
  const isSound = row !== SubTitle && row !== VideoEffect
  const fileLength = isSound ? (element.base?.duration ?? 0) : Number.POSITIVE_INFINITY
  return edge === 'left'
    ? moveLimits(project, element, neighbours ?? [])
    : endLimits(project, element, neighbours ?? [], fileLength)
}

function clipLimits(
  project: VideoProjectWrapper,
  clip: PMVideoTrackAssetModel,
  edge: Edge,
): DragLimits {
  const { start, end } = trackClipRangeInUserTime(clip)
  const unused = edge === 'left' ? start : trackDurationInUserTime(clip) - end
  const isPhoto = clip.type === PMVideoTrackAssetType.TYPE_IMAGE
  return {
    most: isPhoto ? Number.POSITIVE_INFINITY : Math.max(0, unused),
    least: Math.min(0, kShortestPiece - userRangeOf(clip, project).duration),
  }
}

/** The left edge moves the whole element. */
function moveLimits(
  project: VideoProjectWrapper,
  element: ProjectElement,
  neighbours: readonly ProjectElement[],
): DragLimits {
  const range = userRangeOf(element, project)
  return {
    most: leftSideMoveDurationWithCheckTime(range, [element, ...neighbours], project),
    least: Math.min(0, range.duration - maxDurationWithCurrentTime(range, neighbours, project)),
  }
}

function endLimits(
  project: VideoProjectWrapper,
  element: ProjectElement,
  neighbours: readonly ProjectElement[],
  fileLength: number,
): DragLimits {
  const range = userRangeOf(element, project)
  const room = maxDurationWithCurrentTime(range, neighbours, project) - range.duration
  const rest = fileLength - clipRangeOf(element).duration
  return {
    most: Math.max(0, Math.min(room, rest)),
    least: Math.min(0, kShortestPiece - range.duration),
    isEndOfFile: rest <= room,
  }
}
