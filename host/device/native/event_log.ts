/** The logging SDK: each record of the app becomes a line of JSON in "events.log". */

import { join } from 'node:path'
import type { DeviceService } from '#host/device/device_context.ts'
import { logFile } from '#host/device/native/log_file.ts'
import { serveBridge } from '#platform/bridge.ts'
import { type LogRecord, type LogSdkMethods, logSdkChannel } from '#platform/log_sdk.ts'

export const serveEventLog: DeviceService = ({ settings }, link) => {
  const append = logFile(join(settings.dataFolder, 'events.log'))
  const take = (method: keyof LogSdkMethods) => (text: LogRecord) => {
    const record: unknown = typeof text === 'string' ? JSON.parse(text) : null
    if (typeof record !== 'object' || !record) throw new TypeError('a record is a JSON object')
    // Written as it came: numbers that are ids would lose digits in between.
    const start = JSON.stringify({ time: new Date(), method }).slice(0, -1)
    append(`${start},"record":${text.replaceAll(/[\r\n]/g, '')}}`)
  }
  serveBridge(logSdkChannel, link, {
    addElementShowEvent: take('addElementShowEvent'),
    addCustomStatEvent: take('addCustomStatEvent'),
    addExceptionEvent: take('addExceptionEvent'),
    addTaskEvent: take('addTaskEvent'),
    setCurrentPage: take('setCurrentPage'),
  })
}
