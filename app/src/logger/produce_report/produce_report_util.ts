/** Reports on the steps and failures of making a video. */

import { type Params, sendLater, sendStatistic, toJson } from '#app/logger/event_record.ts'

/** An empty report is not sent. */
export function produceReportEvent(eventName: string, values: Params = {}): void {
  if (Object.keys(values).length === 0) return
  sendLater(() => console.debug(`produceReportEvent ,msg is ${toJson(values)}`))
  sendStatistic(eventName, values)
}

export function addProduceExceptionLog(className: string, message: string, code = ''): void {
  const values = { en: className, em: message, code, platform: 'vela' }
  sendLater(() =>
    console.debug(`addProduceExceptionLog ,className is ${className} msg is ${toJson(values)}`),
  )
  sendStatistic('caught_error_event', values)
}
