/**
 * Opens and closes the panels over the editor's sheets. At most one is open: the one that the
 * store's `showDialogType` names. `panel_registry.ts` tells where each of them is.
 */

import { videoEditorPageState } from '#app/pages/video_editor/tool/editor_store.ts'
import { updateBottomDialogType } from '#app/redux/actions_video_editor_page.ts'
import { BottomDialogType } from '#app/redux/state/editor_sheets.ts'

/** Takes the place of the panel that is open. */
export const openPanel = (type: BottomDialogType): void => updateBottomDialogType(type)

/** With a type, only if that panel is still the open one; for whoever has waited for something. */
export function closePanel(type = videoEditorPageState().showDialogType): void {
  if (videoEditorPageState().showDialogType === type) updateBottomDialogType(BottomDialogType.None)
}
