/** The project that is open in the video editor, and what its edits can be taken back to. */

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

/** What an edit is taken back to. */
export interface VideoEditorCacheModel {
  readonly type: VideoEditorActionType
  /** The whole project as it was before it. */
  readonly data: VideoProjectWrapper
  /** All edits of one visit to a panel are taken back as one. */
  readonly visit: symbol | undefined
}

export interface VideoEditorState {
  /** Another with each project that is opened or closed: what was asked for in one ends with it. */
  readonly session: number
  /** Never changed in place: edits replace it. */
  readonly projectWrapper: VideoProjectWrapper | undefined
  /** Oldest first. */
  readonly undoSnapshots: readonly VideoEditorCacheModel[]
}

export const videoEditorState: VideoEditorState = {
  session: 0,
  projectWrapper: undefined,
  undoSnapshots: [],
}

addState({ videoState: videoEditorState })
