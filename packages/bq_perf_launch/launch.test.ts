/*
 * Checks the two kinds of record that the monitor writes: one for the start of the app, and one
 * for each pushed page that is drawn in time. Frames come from a subject and the host's steps from
 * a handler on the probe channel. Fake timers cross the five seconds that the launch report waits
 * and that a page has for its first frame.
 */
import { Subject } from 'rxjs'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { startRecordLog } from '#packages/bq_perf_base/testing/record_log.ts'
import { LaunchMonitor } from '#packages/bq_perf_launch/index.ts'
import { MethodChannel } from '#platform/method_channel.ts'
import { launchProbeChannel } from '#platform/performance_probes.ts'
import type { FrameTiming } from '#toolkit/frame_timings.ts'
import { Navigator } from '#toolkit/navigator/navigator.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * Shared with the mocks, which run before the imports. The platform and the subject are read at
 * each use, so a test can change them after the monitor has been loaded.
 */
const phone = vi.hoisted(() => ({
  platform: 'android',
  frames: {} as Subject<FrameTiming>,
}))
vi.mock('#platform/device_info.ts', () => ({ deviceInfo: () => phone }))
vi.mock('#toolkit/frame_timings.ts', () => ({
  get frameTimings() {
    return phone.frames
  },
}))

beforeEach(() => {
  phone.frames = new Subject()
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
})

const step = (beginTime: number, endTime: number) => ({ beginTime, endTime })
const written = (beginTime: number, endTime: number) => ({
  ...step(beginTime, endTime),
  duration: endTime - beginTime,
})

// Android leaves out the engine step, though the host sends it, and a step that is null. On iOS
// `velaVCInitTime` is written as `velaVCCreate`.
test.each([
  {
    platform: 'android',
    steps: { engineLaunchTime: step(900, 950), onAttach: step(1000, 1200), onStart: null },
    report: {
      nativeContainer: {
        android: { onAttach: written(1000, 1200) },
        hashCode: expect.any(Number),
      },
    },
  },
  {
    platform: 'ios',
    steps: { engineLaunchTime: step(900, 950), velaVCInitTime: step(1000, 1100) },
    report: {
      nativeContainer: {
        ios: { velaVCCreate: written(1000, 1100) },
        hashCode: expect.any(Number),
      },
      engine: { engineLaunchTime: written(900, 950) },
    },
  },
])('$platform tells once how long the start took', async ({ platform, steps, report }) => {
  phone.platform = platform
  const { records, host } = startRecordLog()
  new MethodChannel(launchProbeChannel, host).setMethodCallHandler((call) =>
    call.method === 'fetchEngineLaunchTime' ? JSON.stringify(steps) : null,
  )
  new LaunchMonitor().start()
  phone.frames.next({ start: 1840.2, end: 1850.9 })
  // A second frame must change nothing: the launch is measured by the first one, whose end of
  // 1850.9 is rounded down to 1850.
  phone.frames.next({ start: 1860, end: 1870 })
  // The report waits 5000 ms after the host's answer, so there is none yet. The longer wait that
  // follows would also reveal a second one.
  await vi.advanceTimersByTimeAsync(4900)
  expect(records).toEqual([])
  await vi.advanceTimersByTimeAsync(10_000)

  expect(records.map(({ key }) => key)).toEqual(['bq_perf_launch_report'])
  // The whole time runs from the first container step to the end of the first frame, 1850 - 1000 =
  // 850 ms. No page was pushed, so that time is undefined and JSON drops it.
  expect(JSON.parse(records[0]?.value as string)).toEqual({
    ...report,
    vela: { firstFrameRasterized: false, firstFrameRasterizedTime: 1850 },
    wholeTime: written(1000, 1850),
    key: 'bq_perf_launch_report',
    hashCode: expect.any(Number),
  })
})

test('a host without the probe gives no record', async () => {
  const { records } = startRecordLog()
  new LaunchMonitor().start()
  // The frame does come, so only the lack of the host's times keeps the record back.
  phone.frames.next({ start: 0, end: 1 })
  await vi.advanceTimersByTimeAsync(10_000)
  expect(records).toEqual([])
})

test('a pushed page tells when its first frame was done', async () => {
  const { records } = startRecordLog()
  const navigator = new Navigator([new LaunchMonitor()])
  const open = (name: string) => unawaited(navigator.push({ name, view: null }), name)
  const start = Math.floor(performance.now())
  open('page')
  // The end is rounded down, which gives a duration of 120 ms. The subscription ends with this
  // frame, so later ones add nothing for this page.
  phone.frames.next({ start, end: start + 120.5 })
  open('page out of sight')
  // The second page gets no frame within its 5000 ms. Its subscription has ended by the time the
  // next frame comes, so it leaves no record.
  await vi.advanceTimersByTimeAsync(5000)
  phone.frames.next({ start: start + 6000, end: start + 6001 })
  await vi.advanceTimersByTimeAsync(10)
  expect(records.map(({ key, value }) => [key, JSON.parse(value as string)])).toEqual([
    [
      'bq_vela_page_time',
      { vela: { pushType: 'none', velaPagePush: written(start, start + 120) } },
    ],
  ])
})
