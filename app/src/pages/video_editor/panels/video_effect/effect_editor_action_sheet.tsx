import { clearSelection } from '#app/pages/video_editor/editing/selection.ts'
import { DeleteItem } from '#app/pages/video_editor/panels/delete_item.tsx'
import { deleteSelected } from '#app/pages/video_editor/panels/delete_selected.ts'
import { SheetRow } from '#app/pages/video_editor/panels/sheet_row.tsx'

/** For the selected video effect. */
export const EffectEditorActionSheet = () => (
  <SheetRow backIcon="second" onBack={clearSelection}>
    <DeleteItem onTap={deleteSelected} />
  </SheetRow>
)
