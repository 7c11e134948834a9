/*
 * Runs the automatic draft against a database on a test device, with the real store and only the
 * toasts mocked. A test opens a project, edits it through the store, lets fake time pass or hides
 * the app, and then reads the stored drafts. Other windows are imitated by writing to the drafts
 * table directly, and broken connections by making single database calls fail. The store, the app
 * state and the table are shared by all tests, so each test has to end its project and leave no
 * drafts behind.
 */
import { create } from '@bufbuild/protobuf'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { draftsStored } from '#app/pages/video_editor/editing/automatic_draft.ts'
import * as SqliteHander from '#app/pages/video_editor/editing/drafts_table.ts'
import {
  draftDeletion,
  keepDraft,
  keepDraftWhileOpen,
  putBackDraft,
  saveDraft,
} from '#app/pages/video_editor/editing/keep_draft.ts'
import {
  newVideoProject,
  updateVideoProject,
} from '#app/pages/video_editor/editing/state/actions_video_editor.ts'
import {
  updateCoverData,
  updateCurrentTime,
  updateIsPlayingAction,
} from '#app/pages/video_editor/editing/state/actions_video_editor_page.ts'
import {
  type OpenProject,
  VideoEditorActionType,
} from '#app/pages/video_editor/editing/state/video_editor_state.ts'
import { adjustedThroughout, undone, withUndoStep } from '#app/pages/video_editor/editing/undo.ts'
import {
  getProjectDraftList,
  saveToDraftAction,
} from '#app/pages/video_editor/editing/video_editor_db_utils.ts'
import { userTimeRange } from '#app/pages/video_editor/project/video_editor_time_range.ts'
import { store } from '#app/redux/store.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { appState } from '#packages/page_lifecycle/index.ts'
import { Database } from '#platform/database.ts'
import { connectHost, LinkBrokenError } from '#platform/host_link.ts'
import { changed } from '#proto/changed.ts'
import { VideoProjectWrapperSchema } from '#proto/gen/saved_project_pb.js'
import { unawaited } from '#toolkit/unawaited.ts'

vi.mock('#app/components/standard/standard_toast_widget.tsx')
/**
 * The texts of all toasts since the test began, in order; `beforeEach` clears the calls.
 */
const told = () => vi.mocked(showQToast).mock.calls.map(([text]) => text)

const device = startDevice()

let close = () => {}
/**
 * The project must be in the store first, because `keepDraftWhileOpen` reads it at once.
 * `undefined` stands for a project that has no draft yet.
 */
function open(projectId: bigint, title: string) {
  newVideoProject(create(VideoProjectWrapperSchema, { projectId, title }))
  close = keepDraftWhileOpen(undefined)
}
/** Saves a draft and opens it. */
async function openDraft(projectId: bigint) {
  // Takes the first draft in the list, so no other may be left over. The stored row itself is
  // handed on as the draft from before, which lets tests compare the whole row later, not just its
  // title.
  await saveToDraftAction(create(VideoProjectWrapperSchema, { projectId, title: '旧' }))
  const [draft] = await getProjectDraftList(0)
  newVideoProject(draft)
  close = keepDraftWhileOpen(await SqliteHander.getVideoDarft(projectId))
}
const videoState = () => store.getState().videoState as OpenProject
/**
 * Adds an undo step, since `keepDraft` tells an edited project from an untouched one by whether
 * there are undo snapshots.
 */
function edit(title: string) {
  const edited = changed(videoState().projectWrapper, { title })
  const undoType = VideoEditorActionType.other
  updateVideoProject(withUndoStep(videoState(), edited, { undoType }))
}
const undo = () => updateVideoProject(undone(videoState()))
/**
 * Changes the project without `withUndoStep`, as a change that is not the user's.
 */
const renewCover = (coverUrl: string) =>
  updateVideoProject(adjustedThroughout(videoState(), (open) => changed(open, { coverUrl })))
/**
 * Waits for writes under way, so that an empty or old list means that nothing was written, not
 * that it was read too early.
 */
async function titles() {
  await draftsStored()
  return (await getProjectDraftList(0)).map(({ title }) => title)
}

/** The link breaks before the answer to the next call of this method. */
function loseAnswer(method: 'query' | 'run' | 'transaction', isCarriedOut = false) {
  // Taken before the spy is installed, so that a call that is to be carried out reaches the method
  // itself.
  const call: (...values: never[]) => Promise<unknown> = Database.prototype[method]
  vi.spyOn(Database.prototype, method).mockImplementationOnce(async function (
    this: Database,
    ...values: unknown[]
  ) {
    // The caller gets the same error either way and cannot tell whether its write took effect.
    if (isCarriedOut) await Reflect.apply(call, this, values)
    throw new LinkBrokenError('the link broke before the answer came')
  })
}
/** The user rests for as long as it takes until a draft is stored. */
const rest = (milliseconds = 1000) => vi.advanceTimersByTime(milliseconds)

beforeEach(() => {
  vi.clearAllMocks()
  // Only these two are faked: `rest` decides when a draft is due, while `Date` goes on, which the
  // tests use for times of change.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
})
afterEach(async () => {
  // Timers and database methods are restored first, as the deletion below needs them working.
  // `close` then ends the listeners, so that this project no longer reacts to the next test.
  vi.useRealTimers()
  vi.restoreAllMocks()
  appState.value = 'resumed'
  close()
  for (const id of await SqliteHander.getVideoDarftIds()) await SqliteHander.deleteVideoDarft(id)
})

test('a project is stored when the app is hidden, and again after each edit', async () => {
  open(1n, '新')
  edit('改')
  expect(await titles()).toEqual([])
  // Once the app is not `resumed`, each change of the project is written at once, which is why the
  // second edit needs no `rest`.
  appState.value = 'inactive'
  expect(await titles()).toEqual(['改'])
  edit('再改')
  expect(await titles()).toEqual(['再改'])
})

test('a project is stored in front when the user rests after an edit, or plays it', async () => {
  open(1n, '新')
  edit('改')
  // Each move of the playhead restarts the wait of 1000 ms: the draft is due at 1000, then 1900,
  // 2800 and 3700 ms. After the loop 2700 ms have passed, and the next `rest` reaches 3700.
  for (const seconds of [1, 2, 3]) {
    rest(900)
    updateCurrentTime(userTimeRange(seconds, 0))
  }
  expect(await titles()).toEqual([])
  rest()
  expect(await titles()).toEqual(['改'])

  edit('再改')
  // Playing does not wait for the timer: a pending edit is written as soon as the film starts.
  updateIsPlayingAction(true)
  expect(await titles()).toEqual(['再改'])
  updateIsPlayingAction(false)
})

test('a cover that the app renews after an edit is stored, and does not delay the edit', async () => {
  const stored = async () => {
    await draftsStored()
    return (await getProjectDraftList(0)).map(({ title, coverUrl }) => [title, coverUrl])
  }
  open(12n, '新')
  edit('改')
  // The new cover at 600 ms does not restart the timer, since nothing in `workOfUser` has changed.
  // It fires at 1000 ms and stores the edit together with the cover. The second cover finds no
  // timer running and so starts its own.
  rest(600)
  renewCover('/1.png')
  updateCoverData(new Uint8Array(1))
  rest(400)
  expect(await stored()).toEqual([['改', '/1.png']])
  renewCover('/2.png')
  rest()
  expect(await stored()).toEqual([['改', '/2.png']])
})

test('leaving without saving restores the draft from before, or deletes it', async () => {
  open(1n, '新')
  appState.value = 'paused'
  expect(await titles()).toEqual(['新'])
  await putBackDraft()
  // The app is still hidden, so this edit would be written at once if leaving had not ended the
  // automatic draft.
  edit('太晚')
  expect(await titles()).toEqual([])

  appState.value = 'resumed'
  close()
  await openDraft(2n)
  const before = await SqliteHander.getVideoDarft(2n)
  // Two automatic writes, so that restoring has to reach back to the row from before the first
  // one, not to the last but one.
  edit('改')
  await keepDraft()
  edit('再改')
  await keepDraft()
  expect(await titles()).toEqual(['再改'])
  await putBackDraft()
  expect(await SqliteHander.getVideoDarft(2n)).toEqual(before)
})

test('a draft that was not edited is not written', async () => {
  await saveToDraftAction(create(VideoProjectWrapperSchema, { projectId: 3n, title: '旧' }))
  const before = await SqliteHander.getVideoDarft(3n)
  // The title differs from the stored one without any edit, so a write would show in the row.
  open(3n, '为引擎整理过')
  appState.value = 'paused'
  await draftsStored()
  expect(await SqliteHander.getVideoDarft(3n)).toEqual(before)
})

test('a draft that another window has deleted is not written again, and the user is told', async () => {
  open(4n, '新')
  await keepDraft()
  await SqliteHander.deleteVideoDarft(4n)
  edit('改')
  rest()
  // Polled, because the toast follows only when the attempt to write has come back.
  await expect.poll(told).toEqual([expect.stringContaining('草稿已被删除')])
  expect(await titles()).toEqual([])
})

test('a new project that another window has saved is not deleted', async () => {
  open(5n, '新')
  await keepDraft()
  const saved = create(VideoProjectWrapperSchema, { projectId: 5n, title: '别处' })
  // 9 is not the time of a write by this window, which marks the row as someone else's.
  await SqliteHander.updateVideoDarft(changed(saved, { modifyTime: 9n }))
  await putBackDraft()
  expect(await titles()).toEqual(['别处'])
})

test.each([
  ['the first automatic write', false],
  ['the next one', true],
])('a draft that another window saves before %s is replaced only by a save', async (_, isKept) => {
  await openDraft(7n)
  edit('改')
  if (isKept) await keepDraft()
  // One millisecond ahead of the clock, so that this version cannot share its time with a write
  // made up to now.
  const saved = { projectId: 7n, title: '别处', modifyTime: BigInt(Date.now() + 1) }
  await SqliteHander.updateVideoDarft(create(VideoProjectWrapperSchema, saved))
  // Both attempts find the foreign version, but only the first shows a toast: `isTold` is reset
  // only by a draft that was stored. Having been told, the user can replace that version with a
  // single save below.
  for (const title of ['再改', '又改']) {
    edit(title)
    rest()
    expect(await titles()).toEqual(['别处'])
  }
  expect(told()).toEqual([expect.stringContaining('其他窗口')])
  await putBackDraft()
  expect(await titles()).toEqual(['别处'])
  await saveDraft(videoState().projectWrapper)
  expect(await titles()).toEqual(['又改'])
})

test.each([
  ['a draft', openDraft, true],
  ['a draft', openDraft, false],
  ['a new project', open, true],
  ['a new project', open, false],
])(
  'edits of %s are stored after a write that failed, whether or not it was carried out',
  async (_, openProject, isCarriedOut) => {
    await openProject(8n, '新')
    edit('改')
    loseAnswer('transaction', isCarriedOut)
    // The next write must succeed from either state of the table: with the failed write in it or
    // without.
    await expect(keepDraft()).rejects.toThrow('the link broke')
    edit('再改')
    await keepDraft()
    expect(await titles()).toEqual(['再改'])
  },
)

test('the last edit or undoing is stored again if the connection broke meanwhile', async () => {
  await openDraft(11n)
  const stored = () => SqliteHander.getVideoDarft(11n)
  const before = await stored()
  edit('改')
  loseAnswer('transaction')
  // Each poll lets another second pass. One `rest` would not do, because the timer for the new
  // attempt is set only after the failure has arrived.
  const titlesAfterRest = () => {
    rest()
    return titles()
  }
  await expect.poll(titlesAfterRest).toEqual(['改'])
  undo()
  loseAnswer('run')
  await expect.poll(titlesAfterRest).toEqual(['旧'])
  expect(await stored()).toEqual(before)
  // A broken link is retried silently; only other errors lead to a toast.
  expect(told()).toEqual([])
})

test('a full phone is told once, when the user is there to see it, until there is room', async () => {
  const write = vi.spyOn(Database.prototype, 'transaction')
  const full = Object.assign(new Error('database or disk is full'), { code: 'SQLITE_FULL' })
  const message = expect.stringContaining('空间不足')
  open(13n, '新')
  write.mockRejectedValue(full)
  // The write fails while the app is hidden. `tell` then drops the message without setting
  // `isTold`, so that the new attempt on returning can still show it.
  appState.value = 'paused'
  expect(await titles()).toEqual([])
  expect(told()).toEqual([])
  appState.value = 'resumed'
  await expect.poll(told).toEqual([message])
  edit('改')
  rest()
  await titles()
  expect(told()).toEqual([message])

  // A successful write resets `isTold`, and so the next failure is told again.
  write.mockRestore()
  edit('再改')
  rest()
  expect(await titles()).toEqual(['再改'])
  vi.spyOn(Database.prototype, 'transaction').mockRejectedValueOnce(full)
  edit('又改')
  rest()
  await expect.poll(told).toEqual([message, message])
})

test('a save that is carried out although its answer is lost is no change by another window', async () => {
  open(14n, '新')
  await keepDraft()
  edit('改')
  // The save reaches the table, but its answer is lost. The failures queue up, so the next two
  // queries break as well, and `saveDraft` cannot learn that it succeeded.
  loseAnswer('run', true)
  loseAnswer('query')
  loseAnswer('query')
  await expect(saveDraft(videoState().projectWrapper)).rejects.toThrow('the link broke')
  expect(await titles()).toEqual(['改'])
  // The failed save must not end automatic storing, and the row it left must count as this
  // window's own; otherwise this edit would be refused with a toast.
  edit('再改')
  rest()
  expect(await titles()).toEqual(['再改'])
  expect(told()).toEqual([])
})

test.each([
  ['a draft', openDraft],
  ['a new project', open],
])('the last edit of %s is stored, though the page is unloaded at once', async (_, openProject) => {
  await openProject(9n, '新')
  const link = device.connect(new AbortController().signal)
  // From here on no answer reaches the page.
  connectHost({
    ...link,
    // Messages still reach the device, but the promise never settles, as for a page that is gone.
    send(channel, message) {
      unawaited(link.send(channel, message), 'a call of an unloaded page')
      return new Promise(() => {})
    },
  })
  edit('改')
  unawaited(keepDraft(), 'a write that is on its way')
  edit('再改')
  // The first write is never answered here, so the last edit gets through only if its write does
  // not wait for that.
  appState.value = 'inactive'
  connectHost(link)
  // Reads the table until the title appears, as no answer tells the page when the write has ended.
  await expect.poll(async () => (await getProjectDraftList(0))[0]?.title).toBe('再改')
})

test('a draft is as before when all edits have been undone', async () => {
  await openDraft(10n)
  const before = await SqliteHander.getVideoDarft(10n)
  edit('改')
  await keepDraft()
  expect(await titles()).toEqual(['改'])
  // Without undo snapshots the project counts as unedited, and the earlier row is put back whole.
  // A later edit must still be stored after that.
  undo()
  await keepDraft()
  expect(await SqliteHander.getVideoDarft(10n)).toEqual(before)
  edit('再改')
  await keepDraft()
  expect(await titles()).toEqual(['再改'])
})

test('a finished film ends the draft, also one that is just being stored', async () => {
  await openDraft(15n)
  edit('改')
  // Not awaited, so that the deletion meets a write under way. The draft must not reappear when
  // that write ends, nor through the edit after it.
  const keeping = keepDraft()
  await draftDeletion(15n)()
  await keeping
  edit('太晚')
  appState.value = 'paused'
  expect(await titles()).toEqual([])
})

test.each([
  ['before the last automatic write', true],
  ['after it', false],
])('a finished film leaves a draft that another window saves %s', async (_, isBefore) => {
  await openDraft(16n)
  edit('改')
  if (!isBefore) await keepDraft()
  // Bound to the draft that is open now, before the other window saves. In one case this window's
  // last attempt comes after that save and leaves it alone; in the other its write came earlier
  // and was replaced.
  const deleteDraft = draftDeletion(16n)
  const saved = { projectId: 16n, title: '别处', modifyTime: BigInt(Date.now() + 1) }
  await SqliteHander.updateVideoDarft(create(VideoProjectWrapperSchema, saved))
  if (isBefore) await keepDraft()
  await deleteDraft()
  expect(await titles()).toEqual(['别处'])
})

test('saving replaces what another window has saved only after the user has been told', async () => {
  await openDraft(17n)
  edit('改')
  await keepDraft()
  const saved = { projectId: 17n, title: '别处', modifyTime: BigInt(Date.now() + 1) }
  await SqliteHander.updateVideoDarft(create(VideoProjectWrapperSchema, saved))
  // The first save writes nothing and returns the message; the second counts as the user's consent
  // and returns `undefined`.
  expect(await saveDraft(videoState().projectWrapper)).toContain('其他窗口')
  expect(await titles()).toEqual(['别处'])
  expect(await saveDraft(videoState().projectWrapper)).toBeUndefined()
  expect(await titles()).toEqual(['改'])
})

test('a user who was told of one version of another window is asked again before the next is replaced', async () => {
  await openDraft(18n)
  const saveElsewhere = (title: string, modifyTime: bigint) =>
    SqliteHander.updateVideoDarft(
      create(VideoProjectWrapperSchema, { projectId: 18n, title, modifyTime }),
    )
  await saveElsewhere('别处', 9n)
  edit('改')
  rest()
  // The toast has to have appeared, since `noteTold` is called right after it and covers only the
  // version of time 9.
  await expect.poll(told).toHaveLength(1)
  await saveElsewhere('别处再改', 10n)
  edit('再改')
  // Called directly, `keepDraft` reports the version of time 10 without a toast. The user does not
  // know of it yet, so the next save has to ask first.
  expect(await keepDraft()).toBe('changed')
  expect(await saveDraft(videoState().projectWrapper)).toContain('其他窗口')
  expect(await titles()).toEqual(['别处再改'])
  expect(await saveDraft(videoState().projectWrapper)).toBeUndefined()
  expect(await titles()).toEqual(['再改'])
})

test('saving waits for automatic writes, and ends them', async () => {
  open(6n, '新')
  // This write is still under way when the save begins. The saved title must win, and the edit in
  // the hidden app must not replace it.
  const keeping = keepDraft()
  edit('好')
  await saveDraft(videoState().projectWrapper)
  await keeping
  appState.value = 'paused'
  edit('太晚')
  expect(await titles()).toEqual(['好'])
})
