/** What the editor's functions read of the app-wide store, as it is at that moment. */

import '#app/pages/video_editor/editing/state/video_editor_page_state.ts'
import '#app/pages/video_editor/editing/state/video_editor_state.ts'
import { store } from '#app/redux/store.ts'
import * as QLog from '#app/utils/q_log.ts'

export const videoEditorPageState = () => store.getState().videoPageState

/** The open project; nobody changes it in place. */
export const videoEditorPageProjectWrapper = () => store.getState().videoState.projectWrapper

/** For work that goes on while the editor may be left: tells whether this project is still open. */
export function rememberProject(): () => boolean {
  const { session } = store.getState().videoState
  return () => store.getState().videoState.session === session
}

export const log = (text: string) => QLog.v(text, 'VideEditor')
