/**
 * Opens and closes the panels over the editor's sheets. At most one is visible: the one named by
 * the store's `showDialogType` or, over it, the one for the text of a subtitle. They are listed in
 * `panel_registry.ts`.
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

/** Opens a panel in place of the present one. */
export const openPanel = (type: BottomDialogType): void => updateBottomDialogType(type)

/** With a type, closes the panel only if it is still the open one, for callers after an `await`. */
export function closePanel(type = videoEditorPageState().showDialogType): void {
  if (videoEditorPageState().showDialogType === type) updateBottomDialogType(BottomDialogType.None)
}

interface WrittenSubtitle {
  readonly id: bigint
  /** Merges all edits in the open text panel into one undo step. */
  readonly visit: symbol
}

/** The subtitle whose text is being edited. */
export const writtenSubtitle = new Notifier<WrittenSubtitle | undefined>(undefined)

export function openSubtitleEditor(written: WrittenSubtitle): void {
  writtenSubtitle.value = written
  updateEditorShowText(true)
}

export const closeSubtitleEditor = (): void => updateEditorShowText(false)
