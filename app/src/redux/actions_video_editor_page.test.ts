/*
 * Checks what closing a panel and leaving the editor clear in the page's part of the store. Both
 * tests act on the one app-wide store, so values set by the first are still there for the second.
 */
import { expect, test } from 'vitest'
import { userTimeRange } from '#app/model/video_editor_time_range.ts'
import * as PageActions from '#app/redux/actions_video_editor_page.ts'
import { BottomDialogType, SecondBottomSheetType } from '#app/redux/state/editor_sheets.ts'
import { videoEditorPageState } from '#app/redux/state/video_editor_page_state.ts'
import { store } from '#app/redux/store.ts'

/**
 * Read anew at each call, since actions replace the state object.
 */
const state = () => store.getState().videoPageState

test('a transition is selected for as long as a panel is open', () => {
  PageActions.updateSelectedTransitionIndex(3)
  PageActions.updateBottomDialogType(BottomDialogType.Transition)
  expect(state().selectedTransitionIndex).toBe(3)
  PageActions.updateBottomDialogType(BottomDialogType.None)
  expect(state().selectedTransitionIndex).toBe(-1)
})

test('the editor opens without the panels and the play position of the last visit', () => {
  PageActions.updateTexture(7)
  PageActions.updateSelectedKey('1&5')
  PageActions.updateIsPlayingAction(true)
  PageActions.updateCurrentTime(userTimeRange(3, 0))
  PageActions.updateActionSheetType(SecondBottomSheetType.Music)
  PageActions.updateBottomDialogType(BottomDialogType.Filter)
  PageActions.disposeState()
  // The texture outlives the visit; the other values are back at their initial ones.
  expect(state()).toEqual({ ...videoEditorPageState, texture: 7 })
})
