/** What the performance monitors share: the page events and the log. */

import { quickAddCustomStatEvent } from '#packages/halcyon/index.ts'

export interface MonitoredPage {
  readonly pageInfo: { readonly name: string }
}

/** Gets the events of each page. */
export interface PageMonitor {
  onPageInit(page: MonitoredPage): void
  /** The user sees it. */
  onPageAppear(page: MonitoredPage): void
  onPageDisappear(page: MonitoredPage): void
  onPageDestroy(page: MonitoredPage): void
}

export function logPerformance(key: string, values: object): void {
  quickAddCustomStatEvent('vela_perf', key, values)
}
