/** The phone's logging SDK, which takes the records of the app's use. */

import { type JsonText, methodContract } from '#platform/channel_contract.ts'

export type LogRecord = JsonText<object>

export interface LogSdkMethods {
  addElementShowEvent(record: LogRecord): void
  addCustomStatEvent(record: LogRecord): void
  addExceptionEvent(record: LogRecord): void
  addTaskEvent(record: LogRecord): void
  setCurrentPage(record: LogRecord): void
}

export const logSdkChannel = methodContract<LogSdkMethods>('com.tovi.middleware.halcyon')
