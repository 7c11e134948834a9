/*
 * Deletes whatever element the selected key names, as one edit that can be taken back.
 */
import { editProject } from '#app/pages/video_editor/tool/edit_project.ts'
import { videoEditorPageState } from '#app/pages/video_editor/tool/editor_store.ts'
import { clearSelection } from '#app/pages/video_editor/tool/selection.ts'
import { deleteElement } from '#app/pages/video_editor/utils/edits/delete_element.ts'
import { restoreElement } from '#app/pages/video_editor/utils/edits/restore_element.ts'
import { checkKeyId } from '#app/redux/state/track_display_key.ts'
import { VideoEditorActionType } from '#app/redux/state/video_editor_state.ts'

/** Removes the selected sound, subtitle or effect, and closes its sheet. */
export function deleteSelected(): void {
  // Read before the selection is cleared, as the key is gone afterwards. Without an id the
  // selection is still cleared, but no edit is made.
  const id = checkKeyId(videoEditorPageState().selectedKey)
  clearSelection()
  if (id === undefined) return
  editProject((project) => deleteElement(project, id), {
    undoType: VideoEditorActionType.delete,
    // Gets the project from before the deletion and the id, to bring back this one element.
    takeBack: (project, before) => restoreElement(project, before, id),
  })
}
