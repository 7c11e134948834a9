import { videoEditorPageState } from '#app/pages/video_editor/editing/editor_store.ts'
import { closeSubtitleEditor } from '#app/pages/video_editor/editing/panels.ts'
import { clearSelection } from '#app/pages/video_editor/editing/selection.ts'
import {
  updateActionSheetType,
  updateHistorySecondSheet,
} from '#app/pages/video_editor/editing/state/actions_video_editor_page.ts'
import { SecondBottomSheetType } from '#app/pages/video_editor/editing/state/editor_sheets.ts'

/** Closes the sheet of a tool, and all panels that were opened from it. */
export function leaveTool(): void {
  closeSubtitleEditor()
  clearSelection()
  updateHistorySecondSheet(videoEditorPageState().showActionSheetType)
  updateActionSheetType(SecondBottomSheetType.None)
}
