/**
 * Changes the open project, one edit after the other. Each starts from the project as it is when its
 * turn comes, and ends when the engine has the new one and the store holds it.
 */

import { updateVideoProject } from '#app/pages/video_editor/editing/state/actions_video_editor.ts'
import {
  VideoEditorActionType,
  type VideoEditorCacheModel,
  type VideoEditorState,
} from '#app/pages/video_editor/editing/state/video_editor_state.ts'
import {
  sendToEngine,
  syncSDKVideoProject,
} from '#app/pages/video_editor/project/video_editor_project_utils.ts'
import { store } from '#app/redux/store.ts'
import { SerialQueue } from '#platform/serial_queue.ts'
import { changed } from '#proto/changed.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'
import { isSameMessage } from '#proto/same_message.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** What an edit starts from, and what it leaves behind. */
export interface OpenProject extends VideoEditorState {
  readonly projectWrapper: VideoProjectWrapper
}

export type Change<Value> = (value: Value) => Value | Promise<Value>

export interface EditOptions {
  /** What the user is told to have taken back. */
  readonly undoType?: VideoEditorActionType
  /** Of a panel: the user takes back all that has been edited there, and nothing since, as one. */
  readonly visit?: symbol | undefined
  /** False leaves the engine with the project that it has. */
  readonly isPreviewed?: boolean
}

interface Edit {
  readonly session: number
  readonly change: Change<OpenProject>
  readonly isPreviewed: boolean
  readonly resolve: () => void
  readonly reject: (error: unknown) => void
}

const queue = new SerialQueue()
/** The edits that will have the last turn, for as long as it has not begun. */
let waiting: Edit[] | undefined

/**
 * Work that must find all edits done and let none begin before its end, such as saving or exporting.
 * It cannot wait for an edit of its own.
 */
export function runEdit<Result>(work: () => Promise<Result>): Promise<Result> {
  waiting = undefined
  return queue.run(work)
}

/** Fulfils when no edit waits any more, also none that has come meanwhile. */
export const editsDone = (): Promise<void> => queue.idle()

/**
 * For what the user does: one tap takes it back. Fails when the change or the engine does; the project
 * then stays as it was. Edits that wait in a row reach the engine as one, so that a slider may edit
 * with every move.
 */
export const changeProject = (
  change: Change<VideoProjectWrapper>,
  { undoType = VideoEditorActionType.other, visit, isPreviewed }: EditOptions = {},
): Promise<void> =>
  changeOpenProject(async (open) => {
    const before = open.projectWrapper
    const projectWrapper = await change(before)
    if (isSameMessage(projectWrapper, before)) return open
    const last = open.undoSnapshots.at(-1)
    const isInVisit = visit !== undefined && last?.visit === visit
    const snapshot = isInVisit ? last : { type: undoType, data: before, visit }
    const earlier = isInVisit ? open.undoSnapshots.slice(0, -1) : open.undoSnapshots
    // Whoever has put everything back in a panel has nothing to take back.
    const isBack = isSameMessage(
      withoutEngineView(projectWrapper),
      withoutEngineView(snapshot.data),
    )
    return { ...open, projectWrapper, undoSnapshots: isBack ? earlier : [...earlier, snapshot] }
  }, isPreviewed)

/** Which is made anew whenever the engine gets a project. */
const withoutEngineView = (project: VideoProjectWrapper) =>
  changed(project, { videoEditorProject: undefined })

/**
 * For what the app does by itself, such as drawing a cover. It is no edit: it also holds for the
 * projects that the user can go back to.
 */
export const adjustProject = (
  change: (project: VideoProjectWrapper) => VideoProjectWrapper,
  { isPreviewed }: Pick<EditOptions, 'isPreviewed'> = {},
): Promise<void> =>
  changeOpenProject((open) => {
    const projectWrapper = change(open.projectWrapper)
    if (projectWrapper === open.projectWrapper) return open
    const adjusted = (snapshot: VideoEditorCacheModel) => ({
      ...snapshot,
      data: change(snapshot.data),
    })
    return { ...open, projectWrapper, undoSnapshots: open.undoSnapshots.map(adjusted) }
  }, isPreviewed)

/** Gives the engine the open project anew, after it has had another one. */
export const resendProject = (): Promise<void> =>
  changeOpenProject((open) => ({ ...open, projectWrapper: changed(open.projectWrapper, {}) }))

/** For edits that also change what can be taken back. */
export function changeOpenProject(change: Change<OpenProject>, isPreviewed = true): Promise<void> {
  return new Promise((resolve, reject) => {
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
    // One of them may be to blame for all.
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
