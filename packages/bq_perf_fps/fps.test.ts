/*
 * Drives the monitor with hand-made frames and reads its reports from the host's log. A fresh
 * subject for each test replaces the browser's frame source, and the clock stands still, so
 * whether a frame counts depends only on the start it is given. Only `performance` is faked, since
 * polling for records needs real timers.
 */
import { Subject } from 'rxjs'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { startRecordLog } from '#packages/bq_perf_base/testing/record_log.ts'
import { FPSMonitor } from '#packages/bq_perf_fps/index.ts'
import { MethodChannel } from '#platform/method_channel.ts'
import { frameProbeChannel } from '#platform/performance_probes.ts'
import type { FrameTiming } from '#toolkit/frame_timings.ts'

const frames = vi.hoisted(() => ({ timings: {} as Subject<FrameTiming> }))
// A getter, because `beforeEach` replaces the subject: the monitor must get the present one
// whenever it subscribes.
vi.mock('#toolkit/frame_timings.ts', () => ({
  get movingFrameTimings() {
    return frames.timings
  },
}))

beforeEach(() => {
  frames.timings = new Subject()
  // A busy machine would let time pass between two lines.
  vi.useFakeTimers({ toFake: ['performance'], now: 1000 })
})
afterEach(() => {
  vi.useRealTimers()
})

const page = (name: string) => ({ pageInfo: { name } })
/**
 * By default a frame starts 1 ms from now, and so after the page has appeared.
 */
function draw(count: number, span: number, start = performance.now() + 1) {
  for (let drawn = 0; drawn < count; drawn++) frames.timings.next({ start, end: start + span })
}

test('a page tells how smoothly it was drawn while it was the only one in sight', async () => {
  const { records } = startRecordLog()
  const monitor = new FPSMonitor()
  const [home, next, short] = [page('home'), page('next'), page('short')]
  for (const each of [home, next, short]) monitor.onPageInit(each)
  expect(frames.timings.observed).toBe(false)

  monitor.onPageAppear(home)
  // It began before the page appeared, so it is left out of the 300 frames.
  draw(1, 100, performance.now() - 50)
  draw(298, 10)
  // With two pages in sight no frame can be assigned to one of them, so the monitor unsubscribes
  // until one has left.
  monitor.onPageAppear(next)
  expect(frames.timings.observed).toBe(false)
  monitor.onPageDisappear(next)
  // At 60 Hz a span of 40 ms misses floor(2.4) = 2 frames and one of 5000 ms misses 300. The spans
  // of 10 ms miss none, which gives 302 missed frames and 300 + 302 = 602 slots.
  draw(1, 40)
  draw(1, 5000)
  monitor.onPageDisappear(home)
  monitor.onPageAppear(short)
  // Each frame counts as at least 1000 / 60 ms on the screen: 179 of them make about 2983 ms, just
  // short of the threshold of 3000.
  draw(179, 1)
  monitor.onPageDisappear(short)
  for (const each of [home, next, short]) monitor.onPageDestroy(each)

  await expect.poll(() => records).toHaveLength(1)
  expect(records[0]).toMatchObject({ commonParams: { sdkName: 'vela_perf' }, key: 'vela_perf_fps' })
  const report = JSON.parse(records[0]?.value as string)
  expect(Object.keys(report)).toEqual([
    'Scene',
    'RefreshRate',
    'TotalFrameCount',
    'JankyFrameCount',
    'FrameDuration',
    'FPS',
    'JankyFrameRate',
    'key',
    'histogram',
  ])
  expect(report).toMatchObject({
    Scene: 'home',
    RefreshRate: 60,
    TotalFrameCount: 300,
    JankyFrameCount: 302,
    FPS: (300 * 60) / 602,
    JankyFrameRate: 302 / 602,
    histogram: { '8,12': 298, '36,40': 1 },
  })
  expect(report.FrameDuration.avg).toBeCloseTo((298 * 10 + 40 + 5000) / 300)
})

test('another refresh rate begins a new count', async () => {
  const { records, host } = startRecordLog()
  const probe = new MethodChannel(frameProbeChannel, host)
  let answer = (_rate: number) => {}
  probe.setMethodCallHandler(({ method }) =>
    method === 'getRefreshRate' ? new Promise((resolve) => (answer = resolve)) : null,
  )
  const monitor = new FPSMonitor()
  const home = page('home')
  monitor.onPageInit(home)
  monitor.onPageAppear(home)
  // 181 frames of at least 16.7 ms make about 3017 ms, enough for a report. Their span of 0.4 ms
  // rounds down to 0 and is counted as 1, in the lowest bucket.
  draw(181, 0.4)
  answer(120)
  await expect.poll(() => records).toHaveLength(1)
  // At 120 Hz a span of 10 ms misses floor(1.2) = 1 frame, so 400 drawn frames fill 800 slots: 400
  // * 120 / 800 = 60 FPS.
  draw(400, 10)
  monitor.onPageDestroy(home)
  await expect.poll(() => records).toHaveLength(2)
  const reports = records.map(({ value }) => JSON.parse(value as string))
  expect(reports).toMatchObject([
    { RefreshRate: 60, TotalFrameCount: 181, FPS: 60, histogram: { '0,4': 181 } },
    { RefreshRate: 120, TotalFrameCount: 400, JankyFrameCount: 400, FPS: 60 },
  ])
})
