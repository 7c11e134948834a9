/** Actions on the project that is open in the editor. Edits go through the editor's queue. */

import '#app/pages/video_editor/editing/state/video_editor_page_state.ts'
import type { VideoEditorState } from '#app/pages/video_editor/editing/state/video_editor_state.ts'
import { playheadAfterEdit } from '#app/pages/video_editor/project/playhead.ts'
import { makeAction } from '#app/redux/store.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

/** Sets the project that has been opened, or undefined when the editor closes. */
export const newVideoProject = makeAction(
  'VideoEditorSyncActions-newVideoProject',
  (state, projectWrapper: VideoProjectWrapper | undefined) => ({
    ...state,
    videoState: {
      session: state.videoState.session + 1,
      projectWrapper,
      undoSnapshots: [],
      edits: 0,
    },
  }),
)

/** Only for the edit queue. Also moves the playhead, so that no view shows it over another clip. */
export const updateVideoProject = makeAction(
  'VideoEditorAsyncActions-updateVideoProject',
  ({ videoState: before, videoPageState, ...state }, videoState: VideoEditorState) => {
    const [old, project] = [before.projectWrapper, videoState.projectWrapper]
    const { currentTime: time } = videoPageState
    const currentTime = old && project ? playheadAfterEdit(time, old, project) : time
    return { ...state, videoState, videoPageState: { ...videoPageState, currentTime } }
  },
)
