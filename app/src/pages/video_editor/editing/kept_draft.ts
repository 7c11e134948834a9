/**
 * Stores the open project as its draft whenever the phone may end the app, and restores the draft
 * from before if the user leaves without saving.
 */

import { eventBus } from '#app/events/event_bus_hub.ts'
import { VideoDraftGeneratedEvent } from '#app/events/video_draft_generated_event.ts'
import * as SqliteHander from '#app/pages/video_editor/editing/drafts_table.ts'
import { saveToDraftAction } from '#app/pages/video_editor/editing/video_editor_db_utils.ts'
import { store } from '#app/redux/store.ts'
import { appState } from '#packages/page_lifecycle/index.ts'
import { SerialQueue } from '#platform/serial_queue.ts'
import { changed } from '#proto/changed.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'
import { unawaited } from '#toolkit/unawaited.ts'

/** The automatic draft of a project, since it was opened. */
interface KeptDraft {
  /** The draft from before, or null if there was none; undefined until something is stored. */
  before?: SqliteHander.VideoDarft | null
  /** The last state that was stored, and when. */
  kept?: { readonly project: VideoProjectWrapper; readonly time: bigint }
  /** Whether the user has chosen to save or not; nothing is stored automatically after that. */
  isDecided: boolean
}

/** Runs one write after the other, so that the newest wins. */
const writes = new SerialQueue()
let ofOpenProject: KeptDraft = { isDecided: true }

/**
 * Begins to store the project that has just been opened, with every change while the app is hidden.
 * Returns the function that ends this.
 */
export function keepDraftWhileHidden(): () => void {
  const draft: KeptDraft = { isDecided: false }
  ofOpenProject = draft
  const keep = () => {
    if (appState.value !== 'resumed') unawaited(keepDraft(), 'keeping the project as a draft')
  }
  keep()
  const ends = [appState.listen(keep), store.subscribe(keep)]
  return () => {
    for (const end of ends) end()
    const tell = () => {
      if (draft.kept) eventBus.fire(new VideoDraftGeneratedEvent())
    }
    unawaited(writes.run(tell), 'telling of a draft')
  }
}

/** Stores the open project, unless it has not changed since the last time. */
export function keepDraft(): Promise<void> {
  const draft = ofOpenProject
  const { projectWrapper: project, undoSnapshots } = store.getState().videoState
  return writes.run(async () => {
    if (!project || draft.isDecided || draft.kept?.project === project) return
    if (draft.before === undefined) {
      draft.before = await SqliteHander.getVideoDarft(project.projectId)
    }
    const isNew = !draft.before && !draft.kept
    // A draft that was opened but not edited stays as it is.
    if (!isNew && !draft.kept && undoSnapshots.length === 0) return
    const time = BigInt(Date.now())
    const stamped = changed(project, { modifyTime: time })
    // An update does not create a missing draft: it was deleted, or its film is finished.
    await (isNew ? SqliteHander.insertVideoDarft(stamped) : SqliteHander.updateVideoDarft(stamped))
    draft.kept = { project, time }
  })
}

/** Saves the draft for the user. Rejects if it cannot be written. */
export function saveDraft(project: VideoProjectWrapper): Promise<void> {
  const draft = ofOpenProject
  return writes.run(async () => {
    await saveToDraftAction(project)
    draft.isDecided = true
  })
}

/**
 * Restores the draft from before, for a user who leaves without saving. Drafts of other windows are
 * kept.
 */
export function putBackDraft(): Promise<void> {
  const draft = ofOpenProject
  draft.isDecided = true
  return writes.run(async () => {
    const { before = null, kept } = draft
    if (kept) await SqliteHander.putBackVideoDarft(before, kept.project.projectId, kept.time)
  })
}

/** Resolves when all writes have ended. */
export const draftsStored = (): Promise<void> => writes.idle()
