/**
 * Opens and closes the panels over the editor's sheets. At most one is seen: the one that the
 * store's `showDialogType` names or, over it, the one for the text of a subtitle.
 * `panel_registry.ts` tells where each of them is.
 */

import { addProduceExceptionLog } from '#app/logger/produce_report/produce_report_util.ts'
import {
  videoEditorPageProjectWrapper,
  videoEditorPageState,
} from '#app/pages/video_editor/tool/editor_store.ts'
import { currentSubTitle } from '#app/pages/video_editor/tool/timeline_lookups.ts'
import {
  updateBottomDialogType,
  updateEditorShowText,
} from '#app/redux/actions_video_editor_page.ts'
import { BottomDialogType } from '#app/redux/state/editor_sheets.ts'

/** Takes the place of the panel that is open. */
export const openPanel = (type: BottomDialogType): void => updateBottomDialogType(type)

/** With a type, only if that panel is still the open one; for whoever has waited for something. */
export function closePanel(type = videoEditorPageState().showDialogType): void {
  if (videoEditorPageState().showDialogType === type) updateBottomDialogType(BottomDialogType.None)
}

/** For the subtitle under the playhead. */
export function openSubtitleEditor(): void {
  const { currentTime } = videoEditorPageState()
  const isThere = currentSubTitle(videoEditorPageProjectWrapper(), currentTime) !== undefined
  updateEditorShowText(isThere)
  if (isThere) return
  addProduceExceptionLog('video_editor_page', 'textActionDialog', 'showText but can not find model')
}

export const closeSubtitleEditor = (): void => updateEditorShowText(false)
