/**
 * Opens and closes the panels over the editor's sheets. At most one is seen: the one that the
 * store's `showDialogType` names or, over it, the one for the text of a subtitle.
 * `panel_registry.ts` tells where each of them is.
 */

import { videoEditorPageState } from '#app/pages/video_editor/editing/editor_store.ts'
import {
  updateBottomDialogType,
  updateEditorShowText,
} from '#app/pages/video_editor/editing/state/actions_video_editor_page.ts'
import { BottomDialogType } from '#app/pages/video_editor/editing/state/editor_sheets.ts'
import type { VideoEditorPageState } from '#app/pages/video_editor/editing/state/video_editor_page_state.ts'
import { Notifier } from '#toolkit/notifier.ts'

/** `BottomDialogType.None` where no panel is open; "text" is the one for the text of a subtitle. */
export const openPanelOf = ({
  showEditorText,
  showDialogType,
}: VideoEditorPageState): BottomDialogType | 'text' => (showEditorText ? 'text' : showDialogType)

/** Takes the place of the panel that is open. */
export const openPanel = (type: BottomDialogType): void => updateBottomDialogType(type)

/** With a type, only if that panel is still the open one; for whoever has waited for something. */
export function closePanel(type = videoEditorPageState().showDialogType): void {
  if (videoEditorPageState().showDialogType === type) updateBottomDialogType(BottomDialogType.None)
}

interface WrittenSubtitle {
  readonly id: bigint
  /** All that is done in the open text panel is taken back as one. */
  readonly visit: symbol
}

/** What the panel for the text of a subtitle is about. */
export const writtenSubtitle = new Notifier<WrittenSubtitle | undefined>(undefined)

export function openSubtitleEditor(written: WrittenSubtitle): void {
  writtenSubtitle.value = written
  updateEditorShowText(true)
}

export const closeSubtitleEditor = (): void => updateEditorShowText(false)
