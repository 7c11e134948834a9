/** Tells how long the phone took on its way to the app. */

import { serveBridge } from '#host/serve_bridge.ts'
import type { HostLink } from '#platform/host_link.ts'

export const launchProbeChannel = 'com.brindle.vela/bqlaunch.method'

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
      return JSON.stringify({
        onAttach: load,
        setupVelaEngine: setUp,
        velaVCInitTime: load,
        engineLaunchTime: setUp,
      })
    },
  })
}
