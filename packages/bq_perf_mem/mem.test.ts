/*
 * Runs a PerfMemMonitor against a fake probe on the host's end of a method channel and checks the
 * record that comes out. Faked timers set the pace, so the time that a page is in sight decides
 * how many samples are taken: 3500 ms give four, another 1500 ms two more. The record is looked
 * for after the page has been destroyed.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { startRecordLog } from '#packages/bq_perf_base/testing/record_log.ts'
import { PerfMemMonitor } from '#packages/bq_perf_mem/index.ts'
import { MethodChannel } from '#platform/method_channel.ts'
import { memoryProbeChannel } from '#platform/performance_probes.ts'

vi.mock('#platform/device_info.ts', () => ({ deviceInfo: () => ({ platform: 'android' }) }))

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
})

const page = (name: string) => ({ pageInfo: { name } })

test('a page tells what memory the app took and how it grew while the user saw it', async () => {
  const { records, host } = startRecordLog()
  const sizes = [100, 130, 90, 110, 120, 150]
  const asked = vi.fn(() => {
    const rss = sizes.shift()
    const size = { vss: null, rss, totalMemorySize: 1000, unit: 'kB' }
    // The faked clock stands still during a call, so the arrival takes 0 ms and the total equals
    // the probe's 3 ms.
    return JSON.stringify({ ...size, time: Date.now(), duration: 3 })
  })
  new MethodChannel(memoryProbeChannel, host).setMethodCallHandler((call) =>
    call.method === 'getCurrentMemoryInfoAsync' ? asked() : null,
  )
  const monitor = new PerfMemMonitor()
  const [home, unnamed] = [page('home'), page('')]
  for (const each of [home, unnamed]) monitor.onPageInit(each)
  monitor.onPageAppear(unnamed)
  await vi.advanceTimersByTimeAsync(5000)
  expect(asked).not.toHaveBeenCalled()

  monitor.onPageAppear(home)
  await vi.advanceTimersByTimeAsync(3500)
  monitor.onPageDisappear(home)
  await vi.advanceTimersByTimeAsync(5000)
  expect(asked).toHaveBeenCalledTimes(4)
  monitor.onPageAppear(home)
  await vi.advanceTimersByTimeAsync(1500)
  for (const each of [home, unnamed]) {
    monitor.onPageDisappear(each)
    monitor.onPageDestroy(each)
  }

  await expect.poll(() => records).toHaveLength(1)
  expect(records[0]?.key).toBe('vela_page_memory_info')
  const rss = (min: number, max: number, avg: number) => ({
    rss: { min, max, avg: expect.closeTo(avg), variance: expect.any(Number), count: 6 },
  })
  const always = (value: number) => ({ min: value, max: value, avg: value, variance: 0, count: 6 })
  // Against the first sample of 100, `hold` is 0, 30, 0, 10, 20 and 50: the drop to 90 counts as
  // 0, not -10. `activeHold` starts again from 120 after the return, so its last two are 0 and 30
  // and its sum is 70.
  expect(JSON.parse(records[0]?.value as string)).toEqual({
    scene: 'home',
    actual: rss(90, 150, 700 / 6),
    hold: rss(0, 50, 110 / 6),
    activeHold: rss(0, 30, 70 / 6),
    totalMemorySize: 1000,
    count: 6,
    duration: always(3),
    requestArriveDuration: always(0),
    totalDuration: always(3),
  })
})

test('a host without the probe is told of once', async () => {
  const { records } = startRecordLog()
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  const monitor = new PerfMemMonitor()
  const home = page('home')
  monitor.onPageInit(home)
  monitor.onPageAppear(home)
  await vi.advanceTimersByTimeAsync(3500)
  monitor.onPageDisappear(home)
  monitor.onPageDestroy(home)
  expect(warn).toHaveBeenCalledOnce()
  // Without a sample, `MemoryRecorder.report` gives nothing to send.
  expect(records).toEqual([])
})
