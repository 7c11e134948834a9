/** Reports the frame rate and dropped frames of each page while the user saw no other. */

import type { Subscription } from 'rxjs'
import { BaseMethodChannel } from '#packages/bq_channel_manager/index.ts'
import {
  logPerformance,
  type MonitoredPage,
  type PageMonitor,
} from '#packages/bq_perf_base/index.ts'
import { FrameRecorder } from '#packages/bq_perf_fps/frame_recorder.ts'
import { frameProbeChannel } from '#platform/performance_probes.ts'
import { movingFrameTimings } from '#toolkit/frame_timings.ts'

/** Pages that moved for less time are not reported. In milliseconds. */
const reportThreshold = 3000

export class FPSMonitor implements PageMonitor {
  private refreshRate = 60
  private readonly recorders = new Map<MonitoredPage, FrameRecorder>()
  /** Each page with the time at which it became visible. */
  private readonly visiblePages = new Map<MonitoredPage, number>()
  private measuring: Subscription | undefined

  constructor() {
    // Without an answer of the host the default rate holds.
    this.adoptRefreshRate().catch(() => {})
  }

  onPageInit(page: MonitoredPage): void {
    this.recorders.set(page, new FrameRecorder(this.refreshRate))
  }

  onPageAppear(page: MonitoredPage): void {
    if (this.recorders.has(page)) this.visiblePages.set(page, performance.now())
    this.measure()
  }

  onPageDisappear(page: MonitoredPage): void {
    this.visiblePages.delete(page)
    this.measure()
  }

  onPageDestroy(page: MonitoredPage): void {
    const recorder = this.recorders.get(page)
    this.recorders.delete(page)
    if (recorder) report(page, recorder)
  }

  /** Measures frames only while a single page is visible. */
  private measure(): void {
    this.measuring?.unsubscribe()
    this.measuring = undefined
    const [first, second] = this.visiblePages
    if (!first || second) return
    const [page, since] = first
    this.measuring = movingFrameTimings.subscribe((timing) => {
      if (timing.start >= since) this.recorders.get(page)?.add(timing)
    })
  }

  private async adoptRefreshRate(): Promise<void> {
    const refreshRate = await new BaseMethodChannel(frameProbeChannel).host.getRefreshRate()
    if (!(refreshRate > 0) || refreshRate === this.refreshRate) return
    this.refreshRate = refreshRate
    for (const [page, recorder] of this.recorders) {
      this.recorders.set(page, new FrameRecorder(refreshRate))
      report(page, recorder)
    }
  }
}

function report(page: MonitoredPage, recorder: FrameRecorder): void {
  if (recorder.shownTime > reportThreshold) {
    logPerformance('vela_perf_fps', recorder.report(page.pageInfo.name))
  }
}
