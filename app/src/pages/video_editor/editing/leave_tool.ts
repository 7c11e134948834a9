import { videoEditorPageState } from '#app/pages/video_editor/editing/editor_store.ts'
import { closeSubtitleEditor } from '#app/pages/video_editor/editing/panels.ts'
import { clearSelection } from '#app/pages/video_editor/editing/selection.ts'
import {
  updateActionSheetType,
  updateHistorySecondSheet,
} from '#app/pages/video_editor/editing/state/actions_video_editor_page.ts'
import { SecondBottomSheetType } from '#app/pages/video_editor/editing/state/editor_sheets.ts'

/** Closes a tool's sheet, with all that has been opened from it. */
export function leaveTool(): void {
  closeSubtitleEditor()
  clearSelection()
  updateHistorySecondSheet(videoEditorPageState().showActionSheetType)
  updateActionSheetType(SecondBottomSheetType.None)
}
