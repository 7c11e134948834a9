/**
 * What the user does with the clips of the main track. A clip is named by its asset id: if it is gone
 * when the edit has its turn, nothing happens.
 */

import { showAlertDialog } from '#app/components/standard/standard_dialog_widget.tsx'
import { eventBus } from '#app/events/event_bus_hub.ts'
import {
  VideoEditorChangeScrollEvent,
  VideoEditorScrollType,
} from '#app/events/video_editor_change_scroll_event.ts'
import { editProject, tellFailure } from '#app/pages/video_editor/editing/edit_project.ts'
import { changeProject } from '#app/pages/video_editor/editing/edit_queue.ts'
import { videoEditorPageProjectWrapper } from '#app/pages/video_editor/editing/editor_store.ts'
import { VideoEditorActionType } from '#app/pages/video_editor/editing/state/video_editor_state.ts'
import { saveMediaToApp } from '#app/pages/video_editor/editing/video_editor_res_utils.ts'
import { copyClip } from '#app/pages/video_editor/project/edits/copy_clip.ts'
import { cutClip } from '#app/pages/video_editor/project/edits/cut_clip.ts'
import { deleteClip } from '#app/pages/video_editor/project/edits/delete_clip.ts'
import { insertClips } from '#app/pages/video_editor/project/edits/insert_clips.ts'
import { assetIdOf } from '#app/pages/video_editor/project/project_element.ts'
import { buildTrackAsset } from '#app/pages/video_editor/project/video_editor_track_utils.ts'
import { getRandomID } from '#packages/bq_video_render/index.ts'
import type { Media } from '#proto/gen/media_pb.js'

/** `offset` counts engine seconds from the clip's start. */
export const cutTrack = (clipId: bigint, offset: number): void =>
  editProject((project) => cutClip(project, clipId, offset, getRandomID()), {
    undoType: VideoEditorActionType.split,
  })

/** Then shows the copy, which lies behind the clip. */
export function copyTrack(clipId: bigint): void {
  const copy = changeProject((project) => copyClip(project, clipId, getRandomID()), {
    undoType: VideoEditorActionType.copy,
  })
  tellFailure(
    copy.then(() => {
      eventBus.fire(new VideoEditorChangeScrollEvent(VideoEditorScrollType.nextClip))
    }),
  )
}

export const deleteTrack = (clipId: bigint): void =>
  editProject((project) => deleteClip(project, clipId), { undoType: VideoEditorActionType.delete })

/** Adds clips behind that one, or at the end. */
export function addTrackAssets(
  pickedMedia: readonly Media[],
  afterClipId: bigint | undefined,
): void {
  const addition = changeProject(
    async (project) => {
      const medias = await saveMediaToApp(pickedMedia, project.projectId)
      return insertClips(project, await Promise.all(medias.map(buildTrackAsset)), afterClipId)
    },
    { undoType: VideoEditorActionType.add },
  )
  addition.catch(showBrokenMediaNotice)
}

/** Adds clips behind the one with that index. */
export function addBehindIndex(pickedMedia: readonly Media[], trackIndex: number): void {
  const clip = videoEditorPageProjectWrapper()?.trackAssets[trackIndex]
  addTrackAssets(pickedMedia, clip && assetIdOf(clip))
}

export function showBrokenMediaNotice(): void {
  showAlertDialog({
    title: '提示',
    content: '导入的素材有误，请确认后再导入',
    rightTitle: '确定',
  })
}
