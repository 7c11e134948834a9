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

const debug = (text: string) => QLog.d(text, 'video_editor_page')

/** When each line was last due. */
const dueTimes = new Map<string, number>()

/**
 * Logs what the player, the keyboard or a moving finger repeats many times a second: a line comes
 * again only after a second in which it was not due.
 */
export function logMovement(text: string): void {
  const now = performance.now()
  const last = dueTimes.get(text) ?? Number.NEGATIVE_INFINITY
  dueTimes.set(text, now)
  if (now - last > 1000) debug(text)
}

/** `isMoving`: the change may be one of many in a movement. */
export function logChange(name: string, isMoving: boolean): void {
  const write = isMoving ? logMovement : debug
  write(`video_editor_redux_change ${name}`)
}
