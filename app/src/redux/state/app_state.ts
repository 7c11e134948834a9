/** The state of the app-wide store: values that independent screens share. */

import type { VideoEditorPageState } from '#app/pages/video_editor/editing/state/video_editor_page_state.ts'
import type { VideoEditorState } from '#app/pages/video_editor/editing/state/video_editor_state.ts'
import { type CollegeLiveState, collegeLiveState } from '#app/redux/state/college_live_state.ts'

/** Replaced, never changed in place. */
export interface AppState {
  /** The name of the template that the user has chosen last. */
  readonly selectedMvName: string
  readonly mineTabSelectedIndex: number
  /** Whether the phone has a network. */
  readonly linkConnected: boolean
  /** The height of the dimmed area below an open panel of the inspiration page; 0 without one. */
  readonly afflatusBgShow: number
  readonly collegeLiveState: CollegeLiveState

  /** The editor's state. It is added with the editor's code, and only that may read it. */
  readonly videoState: VideoEditorState
  readonly videoPageState: VideoEditorPageState
}

export const initialState: Omit<AppState, 'videoState' | 'videoPageState'> = {
  selectedMvName: '',
  mineTabSelectedIndex: 0,
  linkConnected: false,
  afflatusBgShow: 0,
  collegeLiveState,
}
