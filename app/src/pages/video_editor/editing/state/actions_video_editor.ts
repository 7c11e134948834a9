/** Actions on the project that is open in the editor. Edits go through the editor's queue. */

import type { VideoEditorState } from '#app/pages/video_editor/editing/state/video_editor_state.ts'
import { makeAction } from '#app/redux/store.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

/** Another project has been opened; undefined once the editor has been left. */
export const newVideoProject = makeAction(
  'VideoEditorSyncActions-newVideoProject',
  (state, projectWrapper: VideoProjectWrapper | undefined) => ({
    ...state,
    videoState: { session: state.videoState.session + 1, projectWrapper, undoSnapshots: [] },
  }),
)

/** Only for the queue of edits. */
export const updateVideoProject = makeAction(
  'VideoEditorAsyncActions-updateVideoProject',
  (state, videoState: VideoEditorState) => ({ ...state, videoState }),
)
