import type { Params } from '#app/logger/event_record.ts'
import * as Logger from '#app/logger/logger.ts'

/**
 * Records that a tab is shown. With `current` it belongs to the same show as the record before, if
 * there is one.
 */
export function recordPageShow(name: string, current: boolean, params?: Params): void {
  const index = (current && Logger.currentIndex(name)) || Logger.nextIndex(name)
  Logger.pageShow(name, { pageId: `${name}-${index}`, params })
}
