/*
 * Drives the queue of edits with the real store and a linked pair of hosts, whose far end plays
 * the engine. Each edit passes through the queue to that end, which records the project and then
 * answers as the test demands, and the result is read back from the store. The tests share this
 * link, the record and the store, so these are reset before each one.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { reportingFailure } from '#app/logger/produce_report/produce_report_util.ts'
import { changeProject, runEdit } from '#app/pages/video_editor/editing/edit_queue.ts'
import { newVideoProject } from '#app/pages/video_editor/editing/state/actions_video_editor.ts'
import { VideoEditorActionType } from '#app/pages/video_editor/editing/state/video_editor_state.ts'
import { changeSpeed } from '#app/pages/video_editor/project/edits/change_speed.ts'
import { copyClip } from '#app/pages/video_editor/project/edits/copy_clip.ts'
import { deleteClip } from '#app/pages/video_editor/project/edits/delete_clip.ts'
import { assetIdOf } from '#app/pages/video_editor/project/project_element.ts'
import { sampleProject } from '#app/pages/video_editor/testing/sample_project.ts'
import { store } from '#app/redux/store.ts'
import * as QLog from '#app/utils/q_log.ts'
import { connectHost, linkPair } from '#platform/host_link.ts'
import { logSdkChannel } from '#platform/log_sdk.ts'
import { MethodChannel } from '#platform/method_channel.ts'
import { rpcService, serveAppCalls } from '#platform/rpc.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'
import { VideoEditorChannel } from '#proto/gen/video_editor_pb.js'

const [app, host] = linkPair()
connectHost(app)

const received: VideoProjectWrapper[] = []
/**
 * Awaited before the engine's reply, so a test can make the engine refuse, hang, or change the
 * store while an edit is under way.
 */
let answer: (project: VideoProjectWrapper) => Promise<void> | void
serveAppCalls(host, [
  rpcService(VideoEditorChannel, {
    clearAllAE2EffectOnMainTrack: () => {},
    async updateVideoProject(project) {
      received.push(project)
      await answer(project)
    },
  }),
])

beforeEach(() => {
  received.length = 0
  answer = () => {}
  newVideoProject(sampleProject([{ seconds: 1 }, { seconds: 2 }, { seconds: 3 }]))
})

const open = () => store.getState().videoState
const clips = (project = open().projectWrapper) =>
  project?.trackAssets.map((clip) => Number(assetIdOf(clip)))
const undoType = VideoEditorActionType.delete
const deleteFirst = () => changeProject((project) => deleteClip(project, 1n), { undoType })

// The copy is queued first and gives 1, 2, 9, 3; the first deletion leaves 2, 9, 3. The second
// finds no clip 1 and adds no undo step, hence two snapshots, of three and four clips.
test('quick edits build on each other, and reach the engine as one', async () => {
  const copy = changeProject((project) => copyClip(project, 2n, 9n))
  await Promise.all([deleteFirst(), deleteFirst(), copy])
  expect(clips()).toEqual([2, 9, 3])
  expect(received.map(clips)).toEqual([[2, 9, 3]])
  expect(open().undoSnapshots).toMatchObject([
    { data: { trackAssets: { length: 3 } } },
    { type: undoType, data: { trackAssets: { length: 4 } } },
  ])
  expect(open().projectWrapper?.videoEditorProject?.trackAssets).toHaveLength(3)
})

test('the engine gets the whole project each time, whatever it has had before', async () => {
  newVideoProject(sampleProject([{ seconds: 1 }, { seconds: 9 }], { subtitles: [[2, 3]] }))
  await changeProject((project) => copyClip(project, 2n, 9n))
  await changeProject((project) => changeSpeed(project, 1n, 2))
  expect(received).toHaveLength(2)
  expect(received.at(-1)).toEqual(open().projectWrapper)
})

// The third edit fails while the batch is being built and is rejected at once. The engine then
// refuses the other three together because of the speed 99, so they are applied again one by one,
// and only the second fails. That is why the report of the copy comes before that of the speed.
test('an edit that fails does not affect the others, and is reported once', async () => {
  const reports: unknown[] = []
  // The record is JSON whose value is itself JSON text, hence the two parses.
  new MethodChannel(logSdkChannel, host).setMethodCallHandler(({ arguments: record }) => {
    reports.push(JSON.parse(JSON.parse(String(record)).value))
  })
  answer = ({ trackAssets }) => {
    if (trackAssets.some(({ speed }) => speed === 99)) throw new Error('too fast')
  }
  const edits = [
    deleteFirst(),
    changeProject((project) => changeSpeed(project, 2n, 99), { name: 'speed' }),
    changeProject(() => reportingFailure('Files', 'copy', Promise.reject(new Error('no room')))),
    changeProject((project) => changeSpeed(project, 3n, 2)),
  ]
  const results = await Promise.allSettled(edits)
  expect(results.map(({ status }) => status === 'fulfilled')).toEqual([true, false, false, true])
  expect(open().projectWrapper?.trackAssets.map(({ speed }) => speed)).toEqual([1, 2])
  expect(open().undoSnapshots).toHaveLength(2)
  // The edits do not wait for their reports to arrive, so these are polled for.
  await expect
    .poll(() => reports)
    .toMatchObject([
      { en: 'Files', em: 'copy', code: 'Error: no room' },
      { en: 'VideoEditorActionUtils', em: 'speed' },
    ])
})

// Passing a visit marks an edit as part of a movement. The three drags share a name and leave one
// line, while the two copies have no visit and leave one each.
test('each edit is logged, but a movement once', async () => {
  const print = vi.fn()
  QLog.setUp({ print })
  const visit = Symbol('a panel')
  const drag = (speed: number) =>
    changeProject((project) => changeSpeed(project, 2n, speed), { name: 'drag', visit })
  const copy = () => changeProject((project) => project, { name: 'copy' })
  await Promise.all([drag(1.1), drag(1.2), drag(1.3), copy(), copy()])
  QLog.setUp({ print: console.log })
  const names = print.mock.calls.map(([line]) => String(line).split(' ').at(-1))
  expect(names).toEqual(['drag', 'copy', 'copy'])
})

test('an edit fails if the engine never answers, and does not block saving', async () => {
  vi.useFakeTimers()
  answer = () => new Promise(() => {})
  const edit = deleteFirst()
  // The expectation is attached before the clock moves, so that the rejection already has a
  // handler when it comes.
  const refused = expect(edit).rejects.toThrow('no answer')
  const saving = runEdit(async () => clips())
  await vi.advanceTimersByTimeAsync(60_000)
  vi.useRealTimers()
  await refused
  expect(await saving).toEqual([1, 2, 3])
})

// Exclusive work ends the current batch, so the second deletion cannot join the first, although
// both are requested before anything has finished.
test('saving waits for all edits, and later edits wait for its end', async () => {
  const steps: unknown[] = []
  const first = deleteFirst()
  const saving = runEdit(async () => {
    steps.push(clips())
    // Yields for a turn of the event loop, in which the second deletion would show if it did not
    // wait.
    await new Promise((resolve) => setTimeout(resolve))
    steps.push(clips())
  })
  const second = changeProject((project) => deleteClip(project, 2n))
  await Promise.all([first, saving, second])
  expect([...steps, clips()]).toEqual([[2, 3], [2, 3], [3]])
})

// Closing changes the session, so the result is not stored once the engine has answered. The edit
// still resolves, since there is nothing to tell the user.
test('an edit is dropped if the editor closes while the engine applies it', async () => {
  answer = () => newVideoProject(undefined)
  await changeProject((project) => changeSpeed(project, 'all', 2))
  expect(received).toHaveLength(1)
  expect(open().projectWrapper).toBeUndefined()
})

test('an edit that ends after its editor has closed does not change another project', async () => {
  const next = sampleProject([{ seconds: 5 }])
  answer = () => newVideoProject(next)
  const late = changeProject((project) => changeSpeed(project, 'all', 2))
  await deleteFirst()
  // This edit belongs to the first opening of the next project. Closing and reopening it starts
  // another session, so the edit is skipped even though the project is the same.
  const waiting = changeProject((project) => changeSpeed(project, 'all', 3))
  newVideoProject(undefined)
  newVideoProject(next)
  await Promise.all([late, waiting])
  // Compares identity, because an edit that was applied would have put another object in the
  // store.
  expect(open().projectWrapper).toBe(next)
})
