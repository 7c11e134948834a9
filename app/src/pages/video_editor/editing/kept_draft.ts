/**
 * Keeps the open project as its draft whenever the phone may end the app, and puts back what was
 * stored before for a user who leaves without saving.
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

/** What has been stored of one project since it was opened. */
interface KeptDraft {
  /** The draft from before, null where there was none; unknown until something is kept. */
  before?: SqliteHander.VideoDarft | null
  /** What was kept last, and when. */
  kept?: { readonly project: VideoProjectWrapper; readonly time: bigint }
  /** The user has decided what is to stay. */
  isDecided: boolean
}

/** One after another, so that the newest stays. */
const writes = new SerialQueue()
let ofOpenProject: KeptDraft = { isDecided: true }

/**
 * Begins with a project that has just been opened: from now on each of its states that comes while
 * the app is hidden is kept. Returns the function that ends that.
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

/** Writes the open project as it is now, unless it is stored like that. */
export function keepDraft(): Promise<void> {
  const draft = ofOpenProject
  const { projectWrapper: project, undoSnapshots } = store.getState().videoState
  return writes.run(async () => {
    if (!project || draft.isDecided || draft.kept?.project === project) return
    if (draft.before === undefined) {
      draft.before = await SqliteHander.getVideoDarft(project.projectId)
    }
    const isNew = !draft.before && !draft.kept
    // Who only looks at a draft does not change it.
    if (!isNew && !draft.kept && undoSnapshots.length === 0) return
    const time = BigInt(Date.now())
    const stamped = changed(project, { modifyTime: time })
    // A draft that is gone since then stays so: it has been deleted, or its film is done.
    await (isNew ? SqliteHander.insertVideoDarft(stamped) : SqliteHander.updateVideoDarft(stamped))
    draft.kept = { project, time }
  })
}

/** For a user who wants the draft. Fails when it cannot be written. */
export function saveDraft(project: VideoProjectWrapper): Promise<void> {
  const draft = ofOpenProject
  return writes.run(async () => {
    await saveToDraftAction(project)
    draft.isDecided = true
  })
}

/** For a user who leaves without saving. What another window has stored meanwhile stays. */
export function putBackDraft(): Promise<void> {
  const draft = ofOpenProject
  draft.isDecided = true
  return writes.run(async () => {
    const { before = null, kept } = draft
    if (kept) await SqliteHander.putBackVideoDarft(before, kept.project.projectId, kept.time)
  })
}

/** Resolves when all that was to be stored is. */
export const draftsStored = (): Promise<void> => writes.idle()
