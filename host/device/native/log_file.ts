/** Files of lines that people read while the phone runs. */

import { appendFileSync, renameSync, statSync } from 'node:fs'

const largestSize = 10 * 1024 ** 2

/** Gives what appends a line. A full file is kept as "….old", in the place of the one before. */
export function logFile(path: string): (line: string) => void {
  return (line) => {
    const size = statSync(path, { throwIfNoEntry: false })?.size ?? 0
    if (size > largestSize) renameSync(path, `${path}.old`)
    appendFileSync(path, `${line}\n`, { mode: 0o600 })
  }
}
