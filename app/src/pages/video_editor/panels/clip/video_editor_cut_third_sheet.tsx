import { clearSelection } from '#app/pages/video_editor/editing/selection.ts'
import { ClipItems } from '#app/pages/video_editor/panels/clip/clip_items.tsx'
import { SheetRow } from '#app/pages/video_editor/panels/sheet_row.tsx'

/** Covers the sheet of another tool while a clip is selected. */
export const VideoEditorCutThirdSheet = () => (
  <SheetRow backIcon="third" onBack={clearSelection}>
    <ClipItems />
  </SheetRow>
)
