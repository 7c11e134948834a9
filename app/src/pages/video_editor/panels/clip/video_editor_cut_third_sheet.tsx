import { clearSelection } from '#app/pages/video_editor/editing/selection.ts'
import { SheetRow } from '#app/pages/video_editor/panel_parts/sheet_row.tsx'
import { ClipItems } from '#app/pages/video_editor/panels/clip/clip_items.tsx'

/** The sheet for a selected clip. It covers the sheet of another tool. */
export const VideoEditorCutThirdSheet = () => (
  <SheetRow backIcon="third" onBack={clearSelection}>
    <ClipItems />
  </SheetRow>
)
