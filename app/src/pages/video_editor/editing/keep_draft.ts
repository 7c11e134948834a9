/**
 * Keeps the open project as its draft, since the phone may end the app and the browser may reload
 * it. Tells the user if that is impossible.
 */

import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { eventBus } from '#app/events/event_bus_hub.ts'
import { VideoDraftGeneratedEvent } from '#app/events/video_draft_generated_event.ts'
import {
  AutomaticDraft,
  draftsStored,
  type StoreOutcome,
} from '#app/pages/video_editor/editing/automatic_draft.ts'
import { openVideoDarfts, type VideoDarft } from '#app/pages/video_editor/editing/drafts_table.ts'
import {
  videoEditorPageProjectWrapper,
  videoEditorPageState,
} from '#app/pages/video_editor/editing/editor_store.ts'
import { store } from '#app/redux/store.ts'
import { failureText } from '#app/utils/failure_text.ts'
import { appState } from '#packages/page_lifecycle/index.ts'
import { LinkBrokenError } from '#platform/host_link.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'
import { unawaited } from '#toolkit/unawaited.ts'

/** The message for a draft that cannot be written. */
export const saveFailureText = (error: unknown) => failureText(error, '保存草稿失败，请重试')

const replacedTexts: Partial<Record<StoreOutcome, string>> = {
  changed: '草稿已在其他窗口中更改，要以这里的为准，请保存至草稿箱',
  deleted: '草稿已被删除，要保留它，请保存至草稿箱',
}

/** How long such a message is shown, in milliseconds. */
export const kReadingTime = 5000

/**
 * Milliseconds without an edit, and without any movement on the timeline: writing a large project
 * holds up the page for 10 ms, and on slow phones for 60.
 */
const kRest = 1000

/** What only the user changes. The app itself renews the cover and the preview after an edit. */
function workOfUser(): string {
  const { edits } = store.getState().videoState
  const { currentTime, currentVideoTimeUnit, movedPosition } = videoEditorPageState()
  return String([edits, currentTime.start, currentVideoTimeUnit, movedPosition])
}

let ofOpenProject = new AutomaticDraft(null)

/**
 * Begins to store the project that has just been opened: at once while the app is hidden, and else
 * when the user rests. `before` is its present draft, see `AutomaticDraft`. Returns the function
 * that ends this.
 */
export function keepDraftWhileOpen(before: VideoDarft | null | undefined): () => void {
  const draft = new AutomaticDraft(before)
  ofOpenProject = draft
  unawaited(openVideoDarfts(), 'opening the drafts')

  let isOpen = true
  /** Whether the user knows that the draft is not kept. */
  let isTold = false
  const tell = (message: string | undefined) => {
    // When the user is back, a hidden app tries again.
    if (!message || isTold || !isOpen || appState.value !== 'resumed') return
    isTold = true
    showQToast(message, { duration: kReadingTime })
    if (message === replacedTexts.changed) draft.noteTold()
  }

  let timer: ReturnType<typeof setTimeout> | undefined
  const tryToKeep = async () => {
    try {
      const outcome = await keepDraft()
      if (outcome === 'stored') isTold = false
      tell(replacedTexts[outcome])
    } catch (error) {
      if (!(error instanceof LinkBrokenError)) tell(saveFailureText(error))
      // The user may make no further edit that would store this one.
      else if (isOpen) timer ??= setTimeout(keep, kRest)
      throw error
    }
  }
  const keep = () => {
    clearTimeout(timer)
    timer = undefined
    unawaited(tryToKeep(), 'keeping the project as a draft')
  }

  let project: VideoProjectWrapper | undefined
  let work = ''
  const follow = () => {
    const isChanged = project !== videoEditorPageProjectWrapper()
    project = videoEditorPageProjectWrapper()
    if (!isChanged && !timer) return
    // A hidden app may end at any time; and a pause is less noticeable before the film starts.
    if (appState.value !== 'resumed' || videoEditorPageState().isPlaying) return keep()
    const workBefore = work
    work = workOfUser()
    if (timer && work === workBefore) return
    clearTimeout(timer)
    timer = setTimeout(keep, kRest)
  }
  follow()
  // A browser that reloads a page hides it too late for a large project, of 100 kB or more.
  const browser = globalThis.window as Window | undefined
  browser?.addEventListener('beforeunload', keep)
  const ends = [appState.listen(keep), store.subscribe(follow)]
  return () => {
    isOpen = false
    clearTimeout(timer)
    browser?.removeEventListener('beforeunload', keep)
    for (const end of ends) end()
    const announce = () => {
      // A user who has saved it is shown the list of drafts, which is read then.
      if (draft.isPending) eventBus.fire(new VideoDraftGeneratedEvent())
    }
    unawaited(draftsStored().then(announce), 'announcing a draft')
  }
}

/**
 * Stores the open project, unless it has not changed since the last time. A draft that another
 * window has changed or deleted since this one was opened is left alone.
 */
export async function keepDraft(): Promise<StoreOutcome> {
  const { projectWrapper: project, undoSnapshots } = store.getState().videoState
  return project ? ofOpenProject.store(project, undoSnapshots.length > 0) : 'up to date'
}

/**
 * Saves the draft for the user. Resolves with a message if they should know before that another
 * window has changed it. Rejects if it cannot be written.
 */
export async function saveDraft(project: VideoProjectWrapper): Promise<string | undefined> {
  const outcome = await ofOpenProject.save(project)
  return outcome === 'changed' ? '草稿已在其他窗口中更改，要以这里的为准，请再次保存' : undefined
}

/**
 * Returns the function that deletes the draft once a film has been made of the open project. By then
 * another one may be open.
 */
export function draftDeletion(projectId: bigint): () => Promise<void> {
  const draft = ofOpenProject
  return () => draft.delete(projectId)
}

/** Restores the draft from before, for a user who leaves without saving. */
export async function putBackDraft(): Promise<void> {
  const project = videoEditorPageProjectWrapper()
  if (project) await ofOpenProject.putBack(project.projectId)
}
