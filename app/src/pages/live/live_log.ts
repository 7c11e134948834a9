/** Logs the events of the live page, and records unusable answers of the host. */

import * as Logger from '#app/logger/logger.ts'
import * as QLog from '#app/utils/q_log.ts'

export const logTag = 'CollegeLivePage'

export function recordInvalidResponse(name: string, message: string, code = ''): void {
  QLog.w(message, logTag)
  Logger.addCaughtErrorLog(name, message, 'P1', 'INVALID_RESPONSE', code)
}
