import { videoEditorPageState } from '#app/pages/video_editor/editing/editor_store.ts'
import { leaveTool } from '#app/pages/video_editor/editing/leave_tool.ts'
import { closePanel, openPanelOf } from '#app/pages/video_editor/editing/panels.ts'
import { clearSelection } from '#app/pages/video_editor/editing/selection.ts'
import { leaveSubtitle } from '#app/pages/video_editor/text/subtitle_actions.ts'

/**
 * Handles the back key: closes the panel or, if there is none, the top sheet. False if none is
 * open.
 */
export function closeTopPanel(): boolean {
  const state = videoEditorPageState()
  const panel = openPanelOf(state)
  if (panel === 'text') leaveSubtitle()
  else if (panel) closePanel(panel)
  else if (state.showFourthActionSheetType || state.showThirdActionSheetType) clearSelection()
  else if (state.showActionSheetType) leaveTool()
  else return false
  return true
}
