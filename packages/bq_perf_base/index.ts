/** What the performance monitors have in common: the pages they hear of, and the way out. */

import { quickAddCustomStatEvent } from '#packages/halcyon/index.ts'

export interface MonitoredPage {
  readonly pageInfo: { readonly name: string }
}

/** Hears of each page, from its making to its end. */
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
