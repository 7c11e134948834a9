/** Adds picked photos and clips to the open project. */

import { useMedia } from '#app/pages/media/video_editor_res_utils.ts'
import { showBrokenMediaNotice } from '#app/pages/video_editor/editing/broken_media_notice.ts'
import { changeProject } from '#app/pages/video_editor/editing/edit_queue.ts'
import { videoEditorPageProjectWrapper } from '#app/pages/video_editor/editing/editor_store.ts'
import { VideoEditorActionType } from '#app/pages/video_editor/editing/state/video_editor_state.ts'
import { insertClips } from '#app/pages/video_editor/project/edits/insert_clips.ts'
import { assetIdOf } from '#app/pages/video_editor/project/project_element.ts'
import { buildTrackAsset } from '#app/pages/video_editor/project/video_editor_track_utils.ts'
import type { Media } from '#proto/gen/media_pb.js'

/**
 * Adds clips after another one, or at the end. Resolves when they are added, or the user knows of a
 * failure.
 */
export function addTrackAssets(
  pickedMedia: readonly Media[],
  afterClipId: bigint | undefined,
): Promise<void> {
  const addition = changeProject(
    (project) =>
      useMedia(pickedMedia, project.projectId, async (medias) =>
        insertClips(project, await Promise.all(medias.map(buildTrackAsset)), afterClipId),
      ),
    { undoType: VideoEditorActionType.add },
  )
  return addition.catch(showBrokenMediaNotice)
}

/** Adds clips after the one with that index. */
export function addBehindIndex(pickedMedia: readonly Media[], trackIndex: number): Promise<void> {
  const clip = videoEditorPageProjectWrapper()?.trackAssets[trackIndex]
  return addTrackAssets(pickedMedia, clip && assetIdOf(clip))
}
