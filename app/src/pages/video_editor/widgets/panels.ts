/**
 * The panels over the editor's sheets. At most one is open: the one that the store's
 * `showDialogType` names. A panel has no properties: it reads what it is about, such as the selected
 * element, from the store when it is mounted.
 */

import { videoEditorPageState } from '#app/pages/video_editor/tool/editor_store.ts'
import { updateBottomDialogType } from '#app/redux/actions_video_editor_page.ts'
import { BottomDialogType } from '#app/redux/state/editor_sheets.ts'
import type { Load } from '#toolkit/lazy_view.tsx'

/** Each panel is the default export of its module. */
export const panels: ReadonlyMap<BottomDialogType, Load> = new Map<BottomDialogType, Load>([])

/** Takes the place of the panel that is open. */
export function openPanel(type: BottomDialogType): void {
  if (panels.has(type)) updateBottomDialogType(type)
}

/** With a type, only if that panel is still the open one; for whoever has waited for something. */
export function closePanel(type = videoEditorPageState().showDialogType): void {
  if (videoEditorPageState().showDialogType === type) updateBottomDialogType(BottomDialogType.None)
}
