/** Reports for each named page how much memory the app took while the user saw it. */

import { BaseMethodChannel } from '#packages/bq_channel_manager/index.ts'
import {
  logPerformance,
  type MonitoredPage,
  type PageMonitor,
} from '#packages/bq_perf_base/index.ts'
import {
  durations,
  MemoryRecorder,
  type MemorySample,
} from '#packages/bq_perf_mem/memory_recorder.ts'
import { deviceInfo } from '#platform/device_info.ts'
import { memoryProbeChannel } from '#platform/performance_probes.ts'

/**
 * The figures a recorder is given on each platform. Those of iOS are among those of Android, so
 * `figures` covers both by spreading the longer list.
 */
const sizes = {
  android: ['vss', 'rss', 'pss', 'javaHeap', 'nativePss', 'otherPss'],
  ios: ['vss', 'rss'],
} as const

/** What is read of a sample. A host may tell more. */
const figures = [...sizes.android, 'totalMemorySize', ...durations] as const

/**
 * In milliseconds.
 */
const samplingInterval = 1000

export class PerfMemMonitor implements PageMonitor {
  private readonly channel = new BaseMethodChannel(memoryProbeChannel)
  private readonly recorders = new Map<MonitoredPage, MemoryRecorder>()
  /**
   * The timer hands over this very set, so changes to it also affect samples that are still on
   * their way.
   */
  private readonly visible = new Set<MemoryRecorder>()
  private timer: ReturnType<typeof setInterval> | undefined
  private hasFailed = false

  onPageInit(page: MonitoredPage): void {
    const { name } = page.pageInfo
    // A page without a name gets no recorder, and its later events then do nothing.
    if (name) this.recorders.set(page, new MemoryRecorder(name, sizes[deviceInfo().platform]))
  }

  onPageAppear(page: MonitoredPage): void {
    const recorder = this.recorders.get(page)
    if (!recorder) return
    this.visible.add(recorder)
    // The new page need not wait for the next tick, and pages already in sight get no extra
    // sample. One timer serves them all and runs until the last has left.
    this.takeSample([recorder])
    this.timer ??= setInterval(() => this.takeSample(this.visible), samplingInterval)
  }

  onPageDisappear(page: MonitoredPage): void {
    const recorder = this.recorders.get(page)
    if (!recorder) return
    recorder.leaveSight()
    this.visible.delete(recorder)
    if (this.visible.size > 0) return
    clearInterval(this.timer)
    this.timer = undefined
  }

  onPageDestroy(page: MonitoredPage): void {
    const report = this.recorders.get(page)?.report()
    this.recorders.delete(page)
    if (report) logPerformance('vela_page_memory_info', report)
  }

  /** The sample goes to the recorders that are there when it arrives. */
  private takeSample(recorders: Iterable<MemoryRecorder>): void {
    this.askHost().then(
      (sample) => {
        // From the timer, a page that left while the host was answering gets nothing, and one that
        // appeared meanwhile gets the sample. The first sample of a page still reaches its
        // recorder after it has left.
        for (const recorder of recorders) recorder.add(sample)
      },
      (error) => {
        // A host without this probe fails each time.
        if (!this.hasFailed) console.warn('The memory could not be measured:', error)
        this.hasFailed = true
      },
    )
  }

  private async askHost(): Promise<MemorySample> {
    const requestTime = Date.now()
    const answer = await this.channel.host.getCurrentMemoryInfoAsync()
    // A reviver that returns undefined removes the property, so a figure that is null counts as
    // missing.
    const info = JSON.parse(answer, (_name, value) => value ?? undefined)
    // An implausible sample, which counts all the same.
    if (info.rss < info.pss) console.log(`rss - pss: ${info.rss - info.pss}`)
    // Asked at 1000, with a `time` of 1005 and a `duration` of 20, this gives 5 and a total of 25
    // ms.
    const requestArriveDuration = info.time - requestTime
    const totalDuration = requestArriveDuration + info.duration
    const sample = { ...info, requestArriveDuration, totalDuration }
    // A missing figure passes as 0. A fraction or a text rejects the whole sample, and the error
    // ends in the handler of `takeSample`, so no recorder gets a part of it.
    if (!figures.every((name) => Number.isInteger(sample[name] ?? 0))) {
      throw new TypeError(`No sample: ${answer}`)
    }
    return sample
  }
}
