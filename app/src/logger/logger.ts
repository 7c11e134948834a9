/** Records shows and clicks for the host's statistics. Names come from `LogConstant`. */

import { type Params, sdkName, sendLater, sendStatistic, toJson } from '#app/logger/event_record.ts'
import {
  addCustomStatEvent,
  addElementShowEvent,
  addTaskEvent,
  setCurrentPage,
} from '#packages/halcyon/index.ts'

export type ErrorLevel = 'P1' | 'P2' | 'P3'
export type ErrorType = 'STATE' | 'DEVICE' | 'INVALID_RESPONSE'

const commonParams = { sdkName }
const counters = new Map<string, number>()
const seenElements = new Set<string | undefined>()

/** The page id tells the instances of a page apart: its name, "-" and `nextIndex` of the name. */
export function pageShow(
  name: string,
  { pageId = name, params }: { pageId?: string; params?: Params | undefined } = {},
): void {
  sendLater(() => {
    console.log(`Logger : setCurrentPage: ${pageId} pageName:${name}`)
    setCurrentPage({
      commonParams: { sdkName, realtime: true },
      identity: pageId,
      name,
      page: name,
      params: toJson(params),
    })
  })
}

/** The app has been opened. */
export function addHomePageShowEvent(): void {
  sendLater(() => addCustomStatEvent({ commonParams, key: 'plumo', value: 'open' }))
}

export function addClickEventLog(action: string, params?: Params): void {
  sendLater(() =>
    addTaskEvent({ commonParams, action, operationType: 'CLICK', params: toJson(params) }),
  )
}

/** Recorded once for each storage key while the app runs, or each time if the key is ignored. */
export function addElementShowEventLog(
  action: string,
  {
    ignoreStorageKey = false,
    params,
    storageKey,
  }: {
    ignoreStorageKey?: boolean
    params?: Params | undefined
    storageKey?: string | undefined
  } = {},
): void {
  if (!ignoreStorageKey) {
    if (seenElements.has(storageKey)) return
    seenElements.add(storageKey)
  }
  sendLater(() => {
    console.log(`Logger : addElementShowEventLog: ${action}`)
    addElementShowEvent({ commonParams, action, params: toJson(params), details: 'Element' })
  })
}

export function addCustomLog(key: string, code: string): void {
  sendStatistic(key, { message: '', code, platform: 'vela' })
}

/** An error that the caller has dealt with. Making videos has its own: `produce_report_util.ts`. */
export function addCaughtErrorLog(
  errorName: string,
  errorMessage: string,
  level: ErrorLevel,
  type: ErrorType,
  code = '',
): void {
  sendStatistic('caught_error_event', {
    en: errorName,
    em: errorMessage,
    code,
    level: `ErrorLevel.${level}`,
    type: `ErrorType.${type}`,
    platform: 'vela',
  })
}

export const currentIndex = (key: string): number => counters.get(key) ?? 0

export function nextIndex(key: string): number {
  const index = currentIndex(key) + 1
  counters.set(key, index)
  return index
}
