/** The app's diagnostic lines: level and tag in brackets, then the text. */

import { platformApiChannelApi } from '#app/grpcx_init/vela_clients/platform_api.ts'
import { LogLevel } from '#proto/gen/platform_api_pb.js'

const settings = {
  /** The tag of lines that name none. */
  tag: '###Plumo###',
  print: (line: string) => console.log(line),
  /** Sends lines to the phone's own log, those up to `hostLevel`, instead of printing them. */
  toHost: false,
  hostLevel: LogLevel.info,
}

export function setUp(changes: Partial<typeof settings>): void {
  Object.assign(settings, changes)
}

export const e = (object: unknown, tag?: string) => log(LogLevel.error, object, tag)
export const w = (object: unknown, tag?: string) => log(LogLevel.warn, object, tag)
export const i = (object: unknown, tag?: string) => log(LogLevel.info, object, tag)
export const d = (object: unknown, tag?: string) => log(LogLevel.debug, object, tag)
export const v = (object: unknown, tag?: string) => log(LogLevel.verbose, object, tag)

/** Never throws. */
function log(logLevel: LogLevel, object: unknown, logTag = settings.tag): void {
  try {
    // Logged as text only: an object on the console would show its secrets.
    const logText = String(object ?? null)
    if (!settings.toHost) settings.print(`[${LogLevel[logLevel]}] [${logTag}] ${logText}`)
    else if (logLevel <= settings.hostLevel) {
      platformApiChannelApi.printLog({ logLevel, logTag, logText }).catch(() => {})
    }
  } catch {}
}
