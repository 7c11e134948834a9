/** Pushes each printed line to the browsers while a tester follows them there. */

import type { PrintedLine } from '#packages/q_debug_tools/contract.ts'
import {
  type DebugPrint,
  replaceDebugPrint,
} from '#packages/q_debug_tools/src/logwatcher/debug_print.ts'
import { broadcastJson } from '#packages/q_debug_tools/src/webserver/web_socket_handler.ts'

const pushLine = 1
/** All lines have the same one; the browser's page shows it. */
const level = 3

/** The print function that was replaced; null while nobody follows the lines. */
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
