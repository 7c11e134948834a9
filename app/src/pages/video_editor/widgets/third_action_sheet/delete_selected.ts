import { editProject } from '#app/pages/video_editor/tool/edit_project.ts'
import { videoEditorPageState } from '#app/pages/video_editor/tool/editor_store.ts'
import { clearSelection } from '#app/pages/video_editor/tool/selection.ts'
import { deleteElement } from '#app/pages/video_editor/utils/edits/delete_element.ts'
import { checkKeyId } from '#app/redux/state/track_display_key.ts'

/** Removes the selected sound, subtitle or effect, and closes its sheet. */
export function deleteSelected(): void {
  const id = checkKeyId(videoEditorPageState().selectedKey)
  clearSelection()
  if (id !== undefined) editProject((project) => deleteElement(project, id))
}
