/** Reports how long the app took to start, and how long its pages take to appear. */

import { first, firstValueFrom, timeout } from 'rxjs'
import { BaseMethodChannel } from '#packages/bq_channel_manager/index.ts'
import { logPerformance } from '#packages/bq_perf_base/index.ts'
import { launchReport, span } from '#packages/bq_perf_launch/launch_report.ts'
import { fromJson } from '#platform/channel_contract.ts'
import { deviceInfo } from '#platform/device_info.ts'
import { launchProbeChannel } from '#platform/performance_probes.ts'
import { frameTimings } from '#toolkit/frame_timings.ts'
import type { NavigatorObserver } from '#toolkit/navigator/navigator.ts'

/** Pages are measured where it observes a navigator. */
export class LaunchMonitor implements NavigatorObserver {
  private firstPushTime: number | undefined

  /** To be called when the first picture stands in the document and has not been drawn yet. */
  start(): void {
    // Without the host's own times there is nothing to report.
    this.reportLaunch().catch(() => {})
  }

  didPush(): void {
    const pushTime = Math.floor(performance.now())
    this.firstPushTime ??= pushTime
    frameTimings.pipe(first(), timeout(5000)).subscribe({
      next: ({ end }) => {
        const velaPagePush = span(pushTime, Math.floor(end))
        logPerformance('bq_vela_page_time', { vela: { pushType: 'none', velaPagePush } })
      },
      // A hidden page draws nothing.
      error: () => console.warn('postFrameCallback not response.'),
    })
  }

  private async reportLaunch(): Promise<void> {
    const { end } = await firstValueFrom(frameTimings)
    const { host } = new BaseMethodChannel(launchProbeChannel)
    const hostSteps = fromJson(await host.fetchEngineLaunchTime())
    setTimeout(() => {
      const { platform } = deviceInfo()
      const report = launchReport(platform, hostSteps, Math.floor(end), this.firstPushTime)
      logPerformance('bq_perf_launch_report', report)
    }, 5000)
  }
}
