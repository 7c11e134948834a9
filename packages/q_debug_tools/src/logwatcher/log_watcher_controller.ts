/** Pushes each printed line to the browsers, while a tester follows the log there. */

import type { PrintedLine } from '#packages/q_debug_tools/contract.ts'
import {
  type DebugPrint,
  replaceDebugPrint,
} from '#packages/q_debug_tools/src/logwatcher/debug_print.ts'
import { broadcastJson } from '#packages/q_debug_tools/src/webserver/web_socket_handler.ts'

const pushLine = 1
/** The log level that the browser's page shows; it is the same for all lines. */
const level = 3

/** The original print function; null while nobody follows the log. */
let replaced: DebugPrint | null = null

export const isWatching = () => replaced !== null

export function watchLog(enable: boolean): void {
  if (enable === isWatching()) return
  if (replaced) {
    replaceDebugPrint(replaced)
    replaced = null
    return
  }
  const print = replaceDebugPrint((line) => {
    const printed: PrintedLine = { level, time: Date.now(), msg: line }
    broadcastJson('logwatcher', pushLine, printed)
    print(line)
  })
  replaced = print
}
