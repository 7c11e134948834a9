/*
 * Deletes the selected element as a single undoable edit, queued without waiting for it.
 */
import { editProject } from '#app/pages/video_editor/editing/edit_project.ts'
import { videoEditorPageState } from '#app/pages/video_editor/editing/editor_store.ts'
import { clearSelection } from '#app/pages/video_editor/editing/selection.ts'
import { VideoEditorActionType } from '#app/pages/video_editor/editing/state/video_editor_state.ts'
import { deleteElement } from '#app/pages/video_editor/project/edits/delete_element.ts'
import { checkKeyId } from '#app/pages/video_editor/project/track_display_key.ts'

/** Removes the selected sound, subtitle or effect, and closes its sheet. */
export function deleteSelected(): void {
  // The id is taken before the selection is cleared, so clearing cannot affect what is deleted.
  const id = checkKeyId(videoEditorPageState().selectedKey)
  clearSelection()
  // Without an id the selection is still cleared, but no edit is queued.
  if (id === undefined) return
  editProject((project) => deleteElement(project, id), {
    name: 'deleteElement',
    undoType: VideoEditorActionType.delete,
  })
}
