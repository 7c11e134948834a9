import { deleteSelected } from '#app/pages/video_editor/editing/delete_selected.ts'
import { clearSelection } from '#app/pages/video_editor/editing/selection.ts'
import { DeleteItem } from '#app/pages/video_editor/panel_parts/delete_item.tsx'
import { SheetRow } from '#app/pages/video_editor/panel_parts/sheet_row.tsx'

/** The sheet for the selected video effect. */
export const EffectEditorActionSheet = () => (
  <SheetRow backIcon="second" onBack={clearSelection}>
    <DeleteItem onTap={deleteSelected} />
  </SheetRow>
)
