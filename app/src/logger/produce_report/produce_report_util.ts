/**
 * Reports on the steps and failures of making a video. For an error that is passed on take
 * `reportFailure`, or `reportingFailure` around its step; for any other failure
 * `addProduceExceptionLog`, and outside the making of videos `addCaughtErrorLog`.
 */

import { type Params, sendLater, sendStatistic, toJson } from '#app/logger/event_record.ts'

/** An empty report is not sent. */
export function produceReportEvent(eventName: string, values: Params = {}): void {
  if (Object.keys(values).length === 0) return
  sendLater(() => console.debug(`produceReportEvent ,msg is ${toJson(values)}`))
  sendStatistic(eventName, values)
}

/** The names are those by which the statistics know a failure, not always those of the code. */
export function addProduceExceptionLog(className: string, message: string, code = ''): void {
  const values = { en: className, em: message, code, platform: 'vela' }
  sendLater(() =>
    console.debug(`addProduceExceptionLog ,className is ${className} msg is ${toJson(values)}`),
  )
  sendStatistic('caught_error_event', values)
}

const reported = new WeakSet<object>()

/**
 * Reports an error that is passed on to the user, once: the first to catch it knows best what has
 * failed.
 */
export function reportFailure(className: string, method: string, error: unknown): void {
  const thrown = Object(error)
  if (reported.has(thrown)) return
  reported.add(thrown)
  addProduceExceptionLog(className, method, String(error))
}

/** Waits for a step, and reports it if it fails. */
export async function reportingFailure<Result>(
  className: string,
  method: string,
  step: Promise<Result>,
): Promise<Result> {
  try {
    return await step
  } catch (error) {
    reportFailure(className, method, error)
    throw error
  }
}
