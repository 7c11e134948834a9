import { updateData, updateDataAfterSpeed } from '#app/pages/video_editor/utils/update_data.ts'
import {
  VideoEditorActionType,
  type VideoEditorCacheModel,
} from '#app/redux/state/video_editor_state.ts'
import { changed } from '#proto/changed.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

/** Takes back the edit in front of which the snapshot was taken. All but the clips stays. */
export function restoreClips(
  project: VideoProjectWrapper,
  { type, data }: VideoEditorCacheModel,
): VideoProjectWrapper {
  const restored = changed(project, { trackAssets: [...data] })
  return type === VideoEditorActionType.speed
    ? updateDataAfterSpeed(restored)
    : updateData(restored)
}
