/** The undo stack of edits. */

import type {
  OpenProject,
  VideoEditorActionType,
} from '#app/pages/video_editor/editing/state/video_editor_state.ts'
import { changed } from '#proto/changed.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'
import { isSameMessage } from '#proto/same_message.ts'

export interface UndoOptions {
  /** The name of the undo step. */
  readonly undoType: VideoEditorActionType
  /** Merges all edits in one visit to a panel into one undo step. */
  readonly visit?: symbol | undefined
}

/** After an edit by the user: makes the project from before it an undo step. */
export function withUndoStep(
  open: OpenProject,
  edited: VideoProjectWrapper,
  { undoType, visit }: UndoOptions,
): OpenProject {
  if (isSameMessage(edited, open.projectWrapper)) return open
  const last = open.undoSnapshots.at(-1)
  const isInVisit = visit !== undefined && last?.visit === visit
  const step = isInVisit ? last : { type: undoType, data: open.projectWrapper, visit }
  const earlier = isInVisit ? open.undoSnapshots.slice(0, -1) : open.undoSnapshots
  // An edit that reverts the step leaves nothing to undo.
  const isBack = isSameMessage(withoutEngineView(edited), withoutEngineView(step.data))
  const undoSnapshots = isBack ? earlier : [...earlier, step]
  return { ...open, projectWrapper: edited, undoSnapshots, edits: open.edits + 1 }
}

/** The engine's view is rebuilt for every edit, and does not count as a change. */
const withoutEngineView = (project: VideoProjectWrapper) =>
  changed(project, { videoEditorProject: undefined })

/** After a change by the app itself: applies it to all undo steps, so that undoing keeps it. */
export function adjustedThroughout(
  open: OpenProject,
  change: (project: VideoProjectWrapper) => VideoProjectWrapper,
): OpenProject {
  const projectWrapper = change(open.projectWrapper)
  if (projectWrapper === open.projectWrapper) return open
  const undoSnapshots = open.undoSnapshots.map((step) => ({ ...step, data: change(step.data) }))
  return { ...open, projectWrapper, undoSnapshots }
}

/** Restores the project from before the last step, and removes the step. */
export function undone(open: OpenProject): OpenProject {
  const step = open.undoSnapshots.at(-1)
  if (!step) return open
  const undoSnapshots = open.undoSnapshots.slice(0, -1)
  return { ...open, projectWrapper: step.data, undoSnapshots, edits: open.edits + 1 }
}
