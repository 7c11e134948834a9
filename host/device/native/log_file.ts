/** Log files with one record a line. */

import { appendFileSync, renameSync, statSync } from 'node:fs'

const largestSize = 10 * 1024 ** 2

/**
 * Gives the function that appends a line. A full file is renamed to "….old" and replaces the
 * previous one.
 */
export function logFile(path: string): (line: string) => void {
  return (line) => {
    const size = statSync(path, { throwIfNoEntry: false })?.size ?? 0
    if (size > largestSize) {
      try {
        renameSync(path, `${path}.old`)
      } catch {
        // On Windows, while another program shows it. A later line tries again.
      }
    }
    appendFileSync(path, `${line}\n`, { mode: 0o600 })
  }
}
