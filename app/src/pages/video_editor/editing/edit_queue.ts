/**
 * The queue of edits on the open project: each starts from the result of the one before, and ends
 * when the engine has the new project and the store holds it.
 */

import { reportFailure } from '#app/logger/produce_report/produce_report_util.ts'
import { logChange } from '#app/pages/video_editor/editing/editor_store.ts'
import { updateVideoProject } from '#app/pages/video_editor/editing/state/actions_video_editor.ts'
import {
  type OpenProject,
  VideoEditorActionType,
  type VideoEditorState,
} from '#app/pages/video_editor/editing/state/video_editor_state.ts'
import {
  adjustedThroughout,
  type UndoOptions,
  withUndoStep,
} from '#app/pages/video_editor/editing/undo.ts'
import {
  sendToEngine,
  syncSDKVideoProject,
} from '#app/pages/video_editor/project/video_editor_project_utils.ts'
import { store } from '#app/redux/store.ts'
import { SerialQueue } from '#platform/serial_queue.ts'
import { changed } from '#proto/changed.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'
import { unawaited } from '#toolkit/unawaited.ts'

/** May run twice: the edits of a batch that has failed are applied again, one by one. */
export type Change<Value> = (value: Value) => Value | Promise<Value>

interface ChangeOptions {
  /** The name in the log. */
  readonly name?: string
  /** The name in the reports of failures, if they know the change by another one. */
  readonly reportedAs?: string
  /** False if the edit is not sent to the engine. */
  readonly isPreviewed?: boolean
  /** Whether it may be one of many edits while a finger moves or the user types. */
  readonly isMoving?: boolean
}

export interface EditOptions extends Partial<UndoOptions>, ChangeOptions {}

interface Edit {
  readonly session: number
  readonly change: Change<OpenProject>
  readonly isPreviewed: boolean
  readonly resolve: () => void
  readonly reject: (error: unknown) => void
}

const queue = new SerialQueue()
/** The batch of edits at the end of the queue, as long as it has not started. */
let waiting: Edit[] | undefined

/**
 * Runs exclusive work, such as saving or exporting, between the edits before and after it. The work
 * must not await an edit of its own, which would be a deadlock.
 */
export function runEdit<Result>(work: () => Promise<Result>): Promise<Result> {
  waiting = undefined
  return queue.run(work)
}

/** Resolves when the queue is empty, including edits that are added meanwhile. */
export const editsDone = (): Promise<void> => queue.idle()

/**
 * Runs an edit by the user, which becomes an undo step. Rejects if the change or the engine fails;
 * the project then stays as it was. Edits that wait in a row are batched and reach the engine as
 * one, so that a slider may edit with every move.
 */
export const changeProject = (
  change: Change<VideoProjectWrapper>,
  { undoType = VideoEditorActionType.other, visit, ...options }: EditOptions = {},
): Promise<void> =>
  changeOpenProject(
    async (open) => {
      const edited = await change(open.projectWrapper)
      return withUndoStep(open, edited, { undoType, visit })
    },
    { isMoving: visit !== undefined, ...options },
  )

/**
 * Runs a change by the app itself, such as drawing a cover. It is no undo step, and undoing keeps
 * it.
 */
export const adjustProject = (
  change: (project: VideoProjectWrapper) => VideoProjectWrapper,
  options?: ChangeOptions,
): Promise<void> => changeOpenProject((open) => adjustedThroughout(open, change), options)

/** Sends the open project to the engine again, after that has had another one. */
export const resendProject = (): Promise<void> =>
  changeOpenProject((open) => ({ ...open, projectWrapper: changed(open.projectWrapper, {}) }))

/** Runs an edit that may also change the undo stack. */
export function changeOpenProject(
  change: Change<OpenProject>,
  {
    name = '_syncSDKVideoProjectThenUpdate',
    reportedAs = name,
    isPreviewed = true,
    isMoving = false,
  }: ChangeOptions = {},
): Promise<void> {
  logChange(name, isMoving)
  return new Promise((resolve, fail) => {
    const reject = (error: unknown) => {
      reportFailure('VideoEditorActionUtils', reportedAs, error)
      fail(error)
    }
    const { session } = store.getState().videoState
    const edit = { session, change, isPreviewed, resolve, reject }
    if (waiting) {
      waiting.push(edit)
      return
    }
    const edits = [edit]
    const turn = runEdit(() => {
      if (waiting === edits) waiting = undefined
      return applyEdits(edits)
    })
    unawaited(turn, 'editing the project')
    waiting = edits
  })
}

async function applyEdits(edits: readonly Edit[]): Promise<void> {
  const before = store.getState().videoState
  let after = before
  const applied: Edit[] = []
  for (const edit of edits) {
    try {
      if (isOpen(after) && edit.session === after.session) after = await edit.change(after)
      applied.push(edit)
    } catch (error) {
      edit.reject(error)
    }
  }
  try {
    if (after !== before && isOpen(after)) {
      const isPreviewed = applied.some((edit) => edit.isPreviewed)
      await storeProject(after, after.projectWrapper !== before.projectWrapper, isPreviewed)
    }
    for (const { resolve } of applied) resolve()
  } catch (error) {
    // The batch has failed because of one edit: apply them one by one.
    if (applied.length > 1) for (const edit of applied) await applyEdits([edit])
    else applied[0]?.reject(error)
  }
}

const isOpen = (state: VideoEditorState): state is OpenProject => state.projectWrapper !== undefined

async function storeProject(open: OpenProject, isChanged: boolean, isPreviewed: boolean) {
  const isLeft = () => store.getState().videoState.session !== open.session
  let { projectWrapper } = open
  if (isChanged) {
    projectWrapper = await syncSDKVideoProject(projectWrapper)
    if (isPreviewed && !isLeft()) await sendToEngine(projectWrapper)
  }
  if (!isLeft()) updateVideoProject({ ...open, projectWrapper })
}
