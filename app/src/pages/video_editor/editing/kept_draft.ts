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
  /** The last state that was stored, when, and the draft from before; null if there was none. */
  kept?: {
    readonly project: VideoProjectWrapper
    readonly time: bigint
    readonly before: SqliteHander.VideoDarft | null
  }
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

/**
 * Stores the open project, unless it has not changed since the last time. A draft that another
 * window has saved since this one was opened is not replaced.
 */
export function keepDraft(): Promise<void> {
  const draft = ofOpenProject
  const { projectWrapper: project, undoSnapshots } = store.getState().videoState
  return writes.run(async () => {
    const { kept } = draft
    if (!project || draft.isDecided || kept?.project === project) return
    const before = kept ? kept.before : await SqliteHander.getVideoDarft(project.projectId)
    if (!kept && before) {
      // A draft that was opened but not edited stays as it is.
      if (undoSnapshots.length === 0 || before.change_time > project.modifyTime) return
    }
    const time = BigInt(Date.now())
    const stamped = changed(project, { modifyTime: time })
    const replaced = kept?.time ?? before?.change_time
    if (replaced === undefined) await SqliteHander.insertVideoDarft(stamped)
    // An update does not create a missing draft: it was deleted, or its film is finished.
    else if ((await SqliteHander.updateVideoDarft(stamped, replaced)) === 0) return
    draft.kept = { project, time, before }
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
    const { kept } = draft
    if (kept) await SqliteHander.putBackVideoDarft(kept.before, kept.project.projectId, kept.time)
  })
}

/** Resolves when all writes have ended. */
export const draftsStored = (): Promise<void> => writes.idle()
