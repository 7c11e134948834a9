/*
 * Puts the clip items into a sheet row whose back button leaves the tool through leaveTool, as the
 * filter and text sheets do.
 */
import { ClipItems } from '#app/pages/video_editor/widgets/second_action_sheet/clip_items.tsx'
import { leaveTool } from '#app/pages/video_editor/widgets/second_action_sheet/leave_tool.ts'
import { SheetRow } from '#app/pages/video_editor/widgets/second_action_sheet/sheet_row.tsx'

export const VideoEditorCutSheet = () => (
  <SheetRow backIcon="second" onBack={leaveTool}>
    <ClipItems />
  </SheetRow>
)
