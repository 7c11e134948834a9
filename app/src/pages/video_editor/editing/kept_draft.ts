/**
 * Stores the open project as its draft, since the phone may end the app and the browser may reload
 * it, and restores the draft from before if the user leaves without saving.
 */

import { eventBus } from '#app/events/event_bus_hub.ts'
import { VideoDraftGeneratedEvent } from '#app/events/video_draft_generated_event.ts'
import * as SqliteHander from '#app/pages/video_editor/editing/drafts_table.ts'
import {
  videoEditorPageProjectWrapper,
  videoEditorPageState,
} from '#app/pages/video_editor/editing/editor_store.ts'
import { saveToDraftAction } from '#app/pages/video_editor/editing/video_editor_db_utils.ts'
import { store } from '#app/redux/store.ts'
import { appState } from '#packages/page_lifecycle/index.ts'
import { LinkBrokenError } from '#platform/host_link.ts'
import { changed } from '#proto/changed.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'
import { unawaited } from '#toolkit/unawaited.ts'

/** The automatic draft of a project, since it was opened. */
interface KeptDraft {
  /** The draft from before; null if there was none. */
  readonly before: SqliteHander.VideoDarft | null
  /** When that was changed. */
  readonly openedTime: bigint
  /**
   * When the stored draft may have been changed: with the last write that is known to have
   * succeeded, or with one after it.
   */
  changeTimes: readonly bigint[]
  /** The state that was written last, unless that has failed. */
  kept?: VideoProjectWrapper | undefined
  /** Whether the user has chosen to save or not; nothing is stored automatically after that. */
  isDecided: boolean
}

const keptDraft = (before: SqliteHander.VideoDarft | null, isDecided: boolean): KeptDraft => {
  const openedTime = before ? BigInt(before.change_time) : SqliteHander.notStored
  return { before, openedTime, changeTimes: [openedTime], isDecided }
}

const isReplaced = ({ changeTimes, openedTime }: KeptDraft) => changeTimes.at(-1) !== openedTime

let ofOpenProject = keptDraft(null, true)

/** Settles when all writes have ended. */
let writes: Promise<unknown> = Promise.resolve()

function write<Result>(writing: Promise<Result>): Promise<Result> {
  writes = Promise.allSettled([writes, writing])
  return writing
}

/**
 * Milliseconds without an edit, and without any movement of the playhead: writing a large project
 * holds up the page for 10 ms, and on slow phones for 60.
 */
const kRest = 1000

/**
 * Begins to store the project that has just been opened: at once while the app is hidden, and else
 * when the user rests. `before` is its present draft: undefined for a new project, and null if it was
 * deleted elsewhere, which is never undone automatically. Returns the function that ends this.
 */
export function keepDraftWhileOpen(before: SqliteHander.VideoDarft | null | undefined): () => void {
  const draft = keptDraft(before ?? null, before === null)
  ofOpenProject = draft
  unawaited(SqliteHander.openVideoDarfts(), 'opening the drafts')

  let isOpen = true
  let timer: ReturnType<typeof setTimeout> | undefined
  let project = videoEditorPageProjectWrapper()
  const keep = () => {
    clearTimeout(timer)
    timer = undefined
    const keeping = keepDraft().catch((error) => {
      // The user may make no further edit that would store this one.
      if (isOpen && error instanceof LinkBrokenError) timer ??= setTimeout(keep, kRest)
      throw error
    })
    unawaited(keeping, 'keeping the project as a draft')
  }
  const follow = () => {
    const previous = project
    project = videoEditorPageProjectWrapper()
    if (appState.value !== 'resumed') return keep()
    if (project === previous && !timer) return
    clearTimeout(timer)
    // A pause before the film starts is less noticeable than one in it.
    if (videoEditorPageState().isPlaying) keep()
    else timer = setTimeout(keep, kRest)
  }
  follow()
  // A browser that reloads a page hides it too late for a large project, of 100 kB or more.
  const browser = globalThis.window as Window | undefined
  browser?.addEventListener('beforeunload', keep)
  const ends = [appState.listen(follow), store.subscribe(follow)]
  return () => {
    isOpen = false
    clearTimeout(timer)
    browser?.removeEventListener('beforeunload', keep)
    for (const end of ends) end()
    const tell = () => {
      // A user who has saved it is shown the list of drafts, which is read then.
      const isKept = !draft.isDecided && isReplaced(draft)
      if (isKept) eventBus.fire(new VideoDraftGeneratedEvent())
    }
    unawaited(writes.then(tell), 'telling of a draft')
  }
}

/**
 * Stores the open project, unless it has not changed since the last time. A draft that another
 * window has saved or deleted since this one was opened is left alone. The page may be unloaded
 * right after the call, and so this waits for no answer before it writes.
 */
export async function keepDraft(): Promise<void> {
  const draft = ofOpenProject
  const { projectWrapper: project, undoSnapshots } = store.getState().videoState
  if (!project || draft.isDecided || draft.kept === project) return
  const { before, changeTimes, openedTime } = draft
  // A draft that was opened but not edited stays as it is, also when all edits have been undone.
  const isAsOpened = before !== null && undoSnapshots.length === 0
  if (isAsOpened && !isReplaced(draft)) return
  const time = isAsOpened ? openedTime : BigInt(Date.now())
  draft.kept = project
  draft.changeTimes = [...changeTimes, time]
  try {
    const isStored = await write(
      isAsOpened
        ? SqliteHander.putBackVideoDarft(before, project.projectId, changeTimes)
        : SqliteHander.replaceVideoDarft(changed(project, { modifyTime: time }), changeTimes),
    )
    const times = draft.changeTimes
    draft.changeTimes = isStored
      ? times.slice(times.lastIndexOf(time))
      : times.filter((other) => other !== time)
  } catch (error) {
    if (draft.kept === project) draft.kept = undefined
    throw error
  }
}

/** Saves the draft for the user. Rejects if it cannot be written. */
export async function saveDraft(project: VideoProjectWrapper): Promise<void> {
  const draft = ofOpenProject
  draft.isDecided = true
  try {
    await write(saveToDraftAction(project))
  } catch (error) {
    draft.isDecided = false
    throw error
  }
}

/**
 * Restores the draft from before, for a user who leaves without saving. Drafts of other windows are
 * kept.
 */
export async function putBackDraft(): Promise<void> {
  const draft = ofOpenProject
  const project = videoEditorPageProjectWrapper()
  draft.isDecided = true
  if (!project || !isReplaced(draft)) return
  const { before, changeTimes } = draft
  const { projectId } = project
  const isPutBack = await write(SqliteHander.putBackVideoDarft(before, projectId, changeTimes))
  // A list that was read meanwhile shows the automatic draft.
  if (isPutBack) eventBus.fire(new VideoDraftGeneratedEvent(before ? undefined : projectId))
}

/** Resolves when all writes have ended. */
export const draftsStored = async (): Promise<void> => {
  await writes
}
