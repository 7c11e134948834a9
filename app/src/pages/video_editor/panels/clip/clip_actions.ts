/** Cuts, copies and deletes clips of the main track. */

import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { eventBus } from '#app/events/event_bus_hub.ts'
import { succeeds } from '#app/pages/video_editor/editing/edit_project.ts'
import { changeProject } from '#app/pages/video_editor/editing/edit_queue.ts'
import { videoEditorPageState } from '#app/pages/video_editor/editing/editor_store.ts'
import { VideoEditorActionType } from '#app/pages/video_editor/editing/state/video_editor_state.ts'
import { touchPlayhead } from '#app/pages/video_editor/editing/touch_playhead.ts'
import {
  VideoEditorChangeScrollEvent,
  VideoEditorScrollType,
} from '#app/pages/video_editor/editing/video_editor_change_scroll_event.ts'
import { copyClip } from '#app/pages/video_editor/project/edits/copy_clip.ts'
import { cutClip } from '#app/pages/video_editor/project/edits/cut_clip.ts'
import { deleteClip } from '#app/pages/video_editor/project/edits/delete_clip.ts'
import {
  assetIdOf,
  displayRangeOf,
  findById,
} from '#app/pages/video_editor/project/project_element.ts'
import { kShortestPiece } from '#app/pages/video_editor/project/shortest_piece.ts'
import { getCurrentTrackAndIndex } from '#app/pages/video_editor/project/timeline_lookups.ts'
import {
  checkKeyId,
  checkKeyType,
  VideoEditorTrackType,
} from '#app/pages/video_editor/project/track_display_key.ts'
import {
  changeToSDKTimeRange,
  userRangeOf,
} from '#app/pages/video_editor/project/video_editor_time.ts'
import type { VideoEditorUserTimeRange } from '#app/pages/video_editor/project/video_editor_time_range.ts'
import { getRandomID } from '#packages/bq_video_render/index.ts'
import type { PMVideoTrackAssetModel, VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

const hundredths = (seconds: number) => Math.round(seconds * 100)

/** Cuts the current clip at the playhead. */
export const cutTrack = (): Promise<boolean> =>
  editCurrentClip('_cutTrack', VideoEditorActionType.split, (project, clip, time) => {
    const { start, end } = userRangeOf(clip, project)
    const shorter = Math.min(hundredths(time.start - start), hundredths(end - time.start))
    if (shorter <= hundredths(kShortestPiece)) return '片段时间太短，无法分割'
    const offset = changeToSDKTimeRange(time, project).start - displayRangeOf(clip).startTime
    return cutClip(project, assetIdOf(clip), offset, getRandomID())
  })

/**
 * Copies the current clip, and scrolls to the copy unless the user has moved the playhead
 * meanwhile.
 */
export async function copyTrack(): Promise<void> {
  const isUntouched = touchPlayhead()
  const isCopied = await editCurrentClip(
    '_copyTrack',
    VideoEditorActionType.copy,
    (project, clip) => copyClip(project, assetIdOf(clip), getRandomID()),
  )
  if (!isCopied || !isUntouched()) return
  eventBus.fire(new VideoEditorChangeScrollEvent(VideoEditorScrollType.nextClip))
}

export const deleteTrack = (): Promise<boolean> =>
  editCurrentClip('_deleteTrack', VideoEditorActionType.delete, (project, clip) =>
    project.trackAssets.length < 2 ? '不可删除' : deleteClip(project, assetIdOf(clip)),
  )

/**
 * Edits the current clip: the selected one, or the one under the playhead. It is looked up when the
 * edit has its turn, since an earlier edit may have cut it. `change` may return a text for the user
 * if it is impossible. Resolves with false if the edit fails, after the user has been told.
 */
async function editCurrentClip(
  name: string,
  undoType: VideoEditorActionType,
  change: (
    project: VideoProjectWrapper,
    clip: PMVideoTrackAssetModel,
    time: VideoEditorUserTimeRange,
  ) => VideoProjectWrapper | string,
): Promise<boolean> {
  const { selectedKey, currentTime } = videoEditorPageState()
  const isSelected = checkKeyType(selectedKey) === VideoEditorTrackType.Video
  let refusal: string | undefined
  const edit = changeProject(
    (project) => {
      const clip = isSelected
        ? findById(project.trackAssets, checkKeyId(selectedKey))
        : getCurrentTrackAndIndex(project, currentTime).clip
      const changed = clip ? change(project, clip, currentTime) : project
      refusal = typeof changed === 'string' ? changed : undefined
      return typeof changed === 'string' ? project : changed
    },
    { name, undoType },
  )
  const isDone = await succeeds(edit)
  if (isDone && refusal) showQToast(refusal)
  return isDone
}
