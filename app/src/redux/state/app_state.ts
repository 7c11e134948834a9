/** What screens that do not know each other share. */

import {
  type VideoEditorPageState,
  videoEditorPageState,
} from '#app/pages/video_editor/editing/state/video_editor_page_state.ts'
import {
  type VideoEditorState,
  videoEditorState,
} from '#app/pages/video_editor/editing/state/video_editor_state.ts'
import type { VideoShareBean } from '#app/pages/video_editor/export/video_share_bean.ts'
import { AppTab } from '#app/redux/state/app_tab.ts'
import { type CollegeLiveState, collegeLiveState } from '#app/redux/state/college_live_state.ts'

/** Replaced, never changed in place. */
export interface AppState {
  readonly activeTab: AppTab
  /** The name of the template that the user has chosen last. */
  readonly selectedMvName: string
  readonly shareVideoPathInfo: VideoShareBean
  /** The video that is being fetched to be published; empty while there is none. */
  readonly downloadVideoUrl: string
  readonly mineTabSelectedIndex: number
  /** Whether the phone has a network. */
  readonly linkConnected: boolean
  /** The height of what is dimmed below an open panel of the inspiration page; 0 without one. */
  readonly afflatusBgShow: number
  readonly videoState: VideoEditorState
  readonly videoPageState: VideoEditorPageState
  readonly collegeLiveState: CollegeLiveState
}

export const initialState: AppState = {
  activeTab: AppTab.HomePage,
  selectedMvName: '',
  shareVideoPathInfo: { path: '' },
  downloadVideoUrl: '',
  mineTabSelectedIndex: 0,
  linkConnected: false,
  afflatusBgShow: 0,
  videoState: videoEditorState,
  videoPageState: videoEditorPageState,
  collegeLiveState,
}
