/**
 * Opens and closes the panels over the editor's sheets. At most one is seen: the one that the
 * store's `showDialogType` names or, over it, the one for the text of a subtitle.
 * `panel_registry.ts` tells where each of them is.
 */

import { addProduceExceptionLog } from '#app/logger/produce_report/produce_report_util.ts'
import {
  videoEditorPageProjectWrapper,
  videoEditorPageState,
} from '#app/pages/video_editor/editing/editor_store.ts'
import {
  updateBottomDialogType,
  updateEditorShowText,
} from '#app/pages/video_editor/editing/state/actions_video_editor_page.ts'
import { BottomDialogType } from '#app/pages/video_editor/editing/state/editor_sheets.ts'
import { currentSubTitle } from '#app/pages/video_editor/project/timeline_lookups.ts'

/** Takes the place of the panel that is open. */
export const openPanel = (type: BottomDialogType): void => updateBottomDialogType(type)

/** With a type, only if that panel is still the open one; for whoever has waited for something. */
export function closePanel(type = videoEditorPageState().showDialogType): void {
  if (videoEditorPageState().showDialogType === type) updateBottomDialogType(BottomDialogType.None)
}

let writing = Symbol('a visit to the text of a subtitle')

/** All that is done in the open text panel is taken back as one. */
export const subtitleVisit = (): symbol => writing

/** For the subtitle under the playhead. One that `visit` has just added is taken back with its text. */
export function openSubtitleEditor(visit = Symbol('a visit to the text of a subtitle')): void {
  writing = visit
  const { currentTime } = videoEditorPageState()
  const isThere = currentSubTitle(videoEditorPageProjectWrapper(), currentTime) !== undefined
  updateEditorShowText(isThere)
  if (isThere) return
  addProduceExceptionLog('video_editor_page', 'textActionDialog', 'showText but can not find model')
}

export const closeSubtitleEditor = (): void => updateEditorShowText(false)
