/*
 * Checks with faked timers when nextMayBegin emits after noteLeftExport. Reports go in at the host
 * end of a linked pair and reach the module's own subscription. The module keeps its state between
 * the tests, so their order matters, and a report without a sessionId brings back the waiting.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { nextMayBegin, noteLeftExport } from '#app/pages/video_editor/export/left_export.ts'
import { appState } from '#packages/page_lifecycle/index.ts'
import { connectHost, linkPair } from '#platform/host_link.ts'
import { appService } from '#platform/rpc.ts'
import { VideoExportCallback } from '#proto/gen/video_export_pb.js'

const [app, host] = linkPair()
connectHost(app)
const reports = appService(VideoExportCallback, host)

const begin = vi.fn()
const seconds = (count: number) => vi.advanceTimersByTime(count * 1000)

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'performance'] })
  begin.mockClear()
})
afterEach(() => {
  vi.useRealTimers()
})

// The first test, since no report may have come before it.
test('an export that is left before any report may still run on', async () => {
  noteLeftExport()
  nextMayBegin().subscribe(begin)
  seconds(4)
  // At 4 s this report restarts the silence of 6 s. At 9 s 5 have passed, at 10 s the export
  // counts as ended.
  await reports.clipPostTaskProgress({ encodePercent: 0.1 })
  seconds(5)
  expect(begin).not.toHaveBeenCalled()
  seconds(1)
  expect(begin).toHaveBeenCalledOnce()
})

test('nobody waits any longer once the phone turns out to name its exports', async () => {
  noteLeftExport()
  nextMayBegin().subscribe(begin)
  seconds(1)
  expect(begin).not.toHaveBeenCalled()
  await reports.clipPostTaskProgress({ sessionId: 'left' })
  seconds(1)
  expect(begin).toHaveBeenCalledOnce()
})

test('a phone that is silent while the app is hidden may go on with the export afterwards', async () => {
  // Undoes the named report of the test before, after which nobody would wait.
  await reports.clipPostTaskProgress({ encodePercent: 0.1 })
  noteLeftExport()
  nextMayBegin().subscribe(begin)
  appState.value = 'paused'
  seconds(60)
  appState.value = 'resumed'
  // The 60 hidden seconds count for nothing, since being seen again restarts the silence.
  seconds(5)
  expect(begin).not.toHaveBeenCalled()
  seconds(1)
  expect(begin).toHaveBeenCalledOnce()
})
