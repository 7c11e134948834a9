import { clearSelection } from '#app/pages/video_editor/editing/selection.ts'
import { SheetRow } from '#app/pages/video_editor/panel_parts/sheet_row.tsx'
import { ClipItems } from '#app/pages/video_editor/panels/clip/clip_items.tsx'

/** Covers the sheet of another tool while a clip is selected. */
export const VideoEditorCutThirdSheet = () => (
  <SheetRow backIcon="third" onBack={clearSelection}>
    <ClipItems />
  </SheetRow>
)
