/** The logging SDK: each record of the app becomes a line of JSON in "events.log". */

import { join } from 'node:path'
import type { DeviceService } from '#host/device/device_context.ts'
import { logFile } from '#host/device/native/log_file.ts'
import { serveBridge } from '#host/serve_bridge.ts'

const methods = [
  'addElementShowEvent',
  'addCustomStatEvent',
  'addExceptionEvent',
  'addTaskEvent',
  'setCurrentPage',
]

export const serveEventLog: DeviceService = ({ settings }, link) => {
  const append = logFile(join(settings.dataFolder, 'events.log'))
  const take = (method: string) => (text: unknown) => {
    const record: unknown = typeof text === 'string' ? JSON.parse(text) : null
    if (typeof record !== 'object' || !record) throw new TypeError('a record is a JSON object')
    append(JSON.stringify({ time: new Date(), method, record }))
  }
  serveBridge(
    'com.tovi.middleware.halcyon',
    link,
    Object.fromEntries(methods.map((method) => [method, take(method)])),
  )
}
