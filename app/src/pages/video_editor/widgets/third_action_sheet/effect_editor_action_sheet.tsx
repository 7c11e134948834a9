import { clearSelection } from '#app/pages/video_editor/tool/selection.ts'
import { SheetRow } from '#app/pages/video_editor/widgets/second_action_sheet/sheet_row.tsx'
import { DeleteItem } from '#app/pages/video_editor/widgets/third_action_sheet/delete_item.tsx'
import { deleteSelected } from '#app/pages/video_editor/widgets/third_action_sheet/delete_selected.ts'

/** For the selected video effect. */
export const EffectEditorActionSheet = () => (
  <SheetRow backIcon="second" onBack={clearSelection}>
    <DeleteItem onTap={deleteSelected} />
  </SheetRow>
)
