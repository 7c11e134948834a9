/*
 * Offers to edit or delete the selected subtitle; going back clears the selection, and editing
 * hands the id from the selection to `writeSubtitle`.
 */
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { deleteSelected } from '#app/pages/video_editor/editing/delete_selected.ts'
import { videoEditorPageState } from '#app/pages/video_editor/editing/editor_store.ts'
import { clearSelection } from '#app/pages/video_editor/editing/selection.ts'
import { DeleteItem } from '#app/pages/video_editor/panel_parts/delete_item.tsx'
import { SecondItem } from '#app/pages/video_editor/panel_parts/second_item.tsx'
import { SheetRow } from '#app/pages/video_editor/panel_parts/sheet_row.tsx'
import { checkKeyId } from '#app/pages/video_editor/project/track_display_key.ts'
import { writeSubtitle } from '#app/pages/video_editor/text/subtitle_actions.ts'

/** The sheet for the selected subtitle. */
export const TextEditorActionSheet = () => (
  <SheetRow backIcon="third" onBack={clearSelection}>
    <SecondItem icon="video_editor_text_edit_white_normal_icon" title="编辑" onTap={edit} />
    <DeleteItem onTap={deleteSelected} />
  </SheetRow>
)

function edit(): void {
  // Read at the moment of the tap, so the sheet need not follow the selection. Without a usable
  // id, nothing is logged or opened.
  const id = checkKeyId(videoEditorPageState().selectedKey)
  if (id === undefined) return
  Logger.addClickEventLog(LogConstant.kActionClickVideoEditWordAdd, { lastfrom: 'edit' })
  // No visit is passed, so this one gets its own symbol and its edits are not undone together with
  // the adding of the subtitle.
  writeSubtitle(id)
}
