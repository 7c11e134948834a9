/** Adds picked photos and clips to the open project. */

import { withSavedMedia } from '#app/pages/media/video_editor_res_utils.ts'
import { showBrokenMediaNotice } from '#app/pages/video_editor/editing/broken_media_notice.ts'
import { changeProject } from '#app/pages/video_editor/editing/edit_queue.ts'
import { VideoEditorActionType } from '#app/pages/video_editor/editing/state/video_editor_state.ts'
import { insertClips } from '#app/pages/video_editor/project/edits/insert_clips.ts'
import { buildTrackAsset } from '#app/pages/video_editor/project/video_editor_track_utils.ts'
import * as QLog from '#app/utils/q_log.ts'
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
      withSavedMedia(pickedMedia, project.projectId, async (medias) =>
        insertClips(project, await Promise.all(medias.map(buildTrackAsset)), afterClipId),
      ),
    { name: '_addTrack', undoType: VideoEditorActionType.add },
  )
  return addition.catch((error) => {
    QLog.e(`clips cannot be added: ${error}`, 'video_editor_page')
    showBrokenMediaNotice(error)
  })
}
