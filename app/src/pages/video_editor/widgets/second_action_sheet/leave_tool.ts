/*
 * Leaves a tool in a fixed order: first the subtitle editor and the selection go, then the sheet
 * itself.
 */
import { videoEditorPageState } from '#app/pages/video_editor/tool/editor_store.ts'
import { clearSelection } from '#app/pages/video_editor/tool/selection.ts'
import { closeSubtitleEditor } from '#app/pages/video_editor/widgets/panels.ts'
import {
  updateActionSheetType,
  updateHistorySecondSheet,
} from '#app/redux/actions_video_editor_page.ts'
import { SecondBottomSheetType } from '#app/redux/state/editor_sheets.ts'

/** Closes a tool's sheet, with all that has been opened from it. */
export function leaveTool(): void {
  closeSubtitleEditor()
  clearSelection()
  // Has to read the type of the sheet before the next line sets it to None, or None would be
  // recorded.
  updateHistorySecondSheet(videoEditorPageState().showActionSheetType)
  updateActionSheetType(SecondBottomSheetType.None)
}
