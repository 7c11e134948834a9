/*
 * Shows the buttons for clips in a row whose back button leaves the tool.
 */
import { leaveTool } from '#app/pages/video_editor/editing/leave_tool.ts'
import { SheetRow } from '#app/pages/video_editor/panel_parts/sheet_row.tsx'
import { ClipItems } from '#app/pages/video_editor/panels/clip/clip_items.tsx'

export const VideoEditorCutSheet = () => (
  <SheetRow backIcon="second" onBack={leaveTool}>
    <ClipItems />
  </SheetRow>
)
