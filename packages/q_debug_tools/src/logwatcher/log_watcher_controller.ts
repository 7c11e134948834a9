/** Pushes each printed line to the browsers while a tester follows them there. */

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
    broadcastJson('logwatcher', pushLine, { level, time: Date.now(), msg: line })
    print(line)
  })
  replaced = print
}
