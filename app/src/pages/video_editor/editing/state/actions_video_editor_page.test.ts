/*
 * Dispatches page actions on the shared store and checks which values of the page state survive
 * the closing of a panel or of the whole editor.
 */
import { expect, test } from 'vitest'
import * as PageActions from '#app/pages/video_editor/editing/state/actions_video_editor_page.ts'
import {
  BottomDialogType,
  SecondBottomSheetType,
} from '#app/pages/video_editor/editing/state/editor_sheets.ts'
import { videoEditorPageState } from '#app/pages/video_editor/editing/state/video_editor_page_state.ts'
import { userTimeRange } from '#app/pages/video_editor/project/video_editor_time_range.ts'
import { store } from '#app/redux/store.ts'

const state = () => store.getState().videoPageState

test('a transition stays selected while a panel is open', () => {
  PageActions.updateSelectedTransitionIndex(3)
  // Opening a panel must keep the index at 3; the change to None below sets it back to -1.
  PageActions.updateBottomDialogType(BottomDialogType.Transition)
  expect(state().selectedTransitionIndex).toBe(3)
  PageActions.updateBottomDialogType(BottomDialogType.None)
  expect(state().selectedTransitionIndex).toBe(-1)
})

test('the editor opens without the panels and the play position of the last visit', () => {
  // Of the values changed here, texture is the one that newVisit does not contain, so it must
  // still be 7 at the end, not the initial -1.
  PageActions.updateTexture(7)
  PageActions.updateSelectedKey('1&5')
  PageActions.updateIsPlayingAction(true)
  PageActions.updateCurrentTime(userTimeRange(3, 0))
  PageActions.updateActionSheetType(SecondBottomSheetType.Music)
  PageActions.updateBottomDialogType(BottomDialogType.Filter)
  PageActions.disposeState()
  expect(state()).toEqual({ ...videoEditorPageState, texture: 7 })
})
