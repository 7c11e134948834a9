/** The project that is open in the video editor, and its undo stack. */

import { addState } from '#app/redux/store.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

/** Kinds of edits. */
export enum VideoEditorActionType {
  project,
  transition,
  add,
  delete,
  order,
  copy,
  other,
  rollback,
  split,
  speed,
}

/** An undo step. */
export interface VideoEditorCacheModel {
  readonly type: VideoEditorActionType
  /** The snapshot: the whole project as it was before the edit. */
  readonly data: VideoProjectWrapper
  /** All edits of one visit to a panel are merged into one step. */
  readonly visit: symbol | undefined
}

export interface VideoEditorState {
  /** Changes whenever a project is opened or closed, so that pending work can see that. */
  readonly session: number
  /** Immutable: edits replace it. */
  readonly projectWrapper: VideoProjectWrapper | undefined
  /** Oldest first. */
  readonly undoSnapshots: readonly VideoEditorCacheModel[]
  /** Counts the edits by the user, undoing included, but no changes by the app itself. */
  readonly edits: number
}

/** The state before or after an edit. */
export interface OpenProject extends VideoEditorState {
  readonly projectWrapper: VideoProjectWrapper
}

const videoEditorState: VideoEditorState = {
  session: 0,
  projectWrapper: undefined,
  undoSnapshots: [],
  edits: 0,
}

addState({ videoState: videoEditorState })
