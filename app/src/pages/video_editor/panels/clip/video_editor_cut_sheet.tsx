import { ClipItems } from '#app/pages/video_editor/panels/clip/clip_items.tsx'
import { leaveTool } from '#app/pages/video_editor/panels/leave_tool.ts'
import { SheetRow } from '#app/pages/video_editor/panels/sheet_row.tsx'

export const VideoEditorCutSheet = () => (
  <SheetRow backIcon="second" onBack={leaveTool}>
    <ClipItems />
  </SheetRow>
)
