/** Reads the editor's part of the app-wide store. */

import '#app/pages/video_editor/editing/state/video_editor_page_state.ts'
import '#app/pages/video_editor/editing/state/video_editor_state.ts'
import { store } from '#app/redux/store.ts'
import * as QLog from '#app/utils/q_log.ts'

export const videoEditorPageState = () => store.getState().videoPageState

/** The open project. It must not be changed in place. */
export const videoEditorPageProjectWrapper = () => store.getState().videoState.projectWrapper

/** Returns a function that tells whether this project is still open, for use after an `await`. */
export function rememberProject(): () => boolean {
  const { session } = store.getState().videoState
  return () => store.getState().videoState.session === session
}

export const log = (text: string) => QLog.v(text, 'VideEditor')

export const logChange = (name: string) =>
  QLog.d(`video_editor_redux_change ${name}`, 'video_editor_page')
