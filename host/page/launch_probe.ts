/** Measures how long the phone took to start the app. */

import { serveBridge } from '#platform/bridge.ts'
import { toJson } from '#platform/channel_contract.ts'
import type { HostLink } from '#platform/host_link.ts'
import { launchProbeChannel } from '#platform/performance_probes.ts'

/** Called when the phone is about to start the app. Times are on the clock of `performance.now()`. */
export function serveLaunchProbe(link: HostLink): void {
  const appStart = Math.floor(performance.now())
  serveBridge(launchProbeChannel, link, {
    fetchEngineLaunchTime() {
      const [page] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[]
      const pageLoaded = Math.floor(page?.responseEnd ?? 0)
      const load = { beginTime: 0, endTime: pageLoaded }
      const setUp = { beginTime: pageLoaded, endTime: appStart }
      // The steps of both platforms; the app reads those of its own.
      return toJson({
        onAttach: load,
        setupVelaEngine: setUp,
        velaVCInitTime: load,
        engineLaunchTime: setUp,
      })
    },
  })
}
