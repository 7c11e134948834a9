import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

/** The project that is open in the video editor. */
export interface VideoEditorState {
  readonly projectWrapper?: VideoProjectWrapper
}

export const videoEditorState: VideoEditorState = {}
