/**
 * Sends the app's records to the host's logging SDK, without waiting. A record that the host
 * refuses is dropped silently: reporting that failure would only fail again.
 */

import { BaseMethodChannel } from '#packages/bq_channel_manager/index.ts'
import { toJson } from '#platform/channel_contract.ts'
import { type LogSdkMethods, logSdkChannel } from '#platform/log_sdk.ts'

interface HalcyonEvent {
  readonly commonParams: {
    /** The component that reports. */
    readonly sdkName: string
    readonly subBiz?: string
    readonly realtime?: boolean
  }
}

interface ElementShowEvent extends HalcyonEvent {
  readonly action: string
  /** JSON text, as in the other records. */
  readonly params: string
  readonly details: string
}

interface CustomStatEvent extends HalcyonEvent {
  readonly key: string
  readonly value: string
}

interface TaskEvent extends HalcyonEvent {
  readonly action: string
  readonly params: string
  readonly operationType: 'CLICK'
}

interface Page extends HalcyonEvent {
  readonly identity: string
  readonly name: string
  /** Repeats the name, for the product's own statistics. */
  readonly page: string
  readonly params: string
}

const blankCommonParams = { sdkName: null, subBiz: null, needEncrypt: null, realtime: null }

/** The fields that the SDK expects in each record, also where the app has no value. */
const blankEvents = {
  addElementShowEvent: { commonParams: null, action: null, params: null, details: null },
  addCustomStatEvent: { commonParams: null, key: null, value: null },
  addExceptionEvent: { commonParams: null, message: null, type: null },
  addTaskEvent: {
    commonParams: null,
    action: null,
    params: null,
    type: null,
    status: null,
    operationType: null,
    operationDirection: null,
    sessionId: null,
    details: null,
  },
  setCurrentPage: {
    commonParams: null,
    eventId: null,
    name: null,
    identity: null,
    params: null,
    details: null,
    actionType: null,
    status: null,
    pageType: null,
    createDuration: null,
  },
} satisfies Record<keyof LogSdkMethods, object>

let channel: BaseMethodChannel<LogSdkMethods> | undefined

/** The functions that send the held records; null while records are sent at once. */
let held: (() => void)[] | null = null

/** Holds all records back from now on. */
export function holdRecords(): void {
  held ??= []
}

/** Sends the held records in their order. Later ones are sent at once. */
export function releaseRecords(): void {
  const records = held ?? []
  held = null
  for (const sendRecord of records) sendRecord()
}

/** Deletes the held records. Later ones are still held back. */
export function deleteHeldRecords(): void {
  if (held) held = []
}

function send(method: keyof LogSdkMethods, event: HalcyonEvent): void {
  const commonParams = { ...blankCommonParams, ...event.commonParams }
  const record = toJson({ ...blankEvents[method], ...event, commonParams })
  const sendRecord = () => {
    // Created with the first record, since the channel calls the host at once.
    channel ??= new BaseMethodChannel(logSdkChannel)
    channel.host[method](record).catch(() => {})
  }
  if (held) held.push(sendRecord)
  else sendRecord()
}

export const addElementShowEvent = (event: ElementShowEvent) => send('addElementShowEvent', event)
export const addCustomStatEvent = (event: CustomStatEvent) => send('addCustomStatEvent', event)
export const addTaskEvent = (event: TaskEvent) => send('addTaskEvent', event)
export const setCurrentPage = (page: Page) => send('setCurrentPage', page)

export function quickAddCustomStatEvent(sdkName: string, key: string, values: object): void {
  addCustomStatEvent({
    commonParams: { sdkName, subBiz: '' },
    key,
    value: JSON.stringify(values),
  })
}

export function quickAddExceptionEvent(message: string): void {
  const event = {
    commonParams: { sdkName: 'bq_perf_exception' },
    message,
    type: 'VELA_EXCEPTION',
  }
  send('addExceptionEvent', event)
}
