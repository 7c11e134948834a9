/**
 * Puts finished files in their place. On Windows a virus scanner or the search index holds a file for
 * a moment after it was written, and renaming it fails: this tries again for some two seconds.
 */

import { renameSync } from 'node:fs'
import { rename } from 'node:fs/promises'
import { setTimeout as wait } from 'node:timers/promises'

const mostTries = 40
const milliseconds = 50

/**
 * @param {string} from
 * @param {string} to
 */
export async function renamePatiently(from, to) {
  for (let tries = 1; ; tries++) {
    try {
      return await rename(from, to)
    } catch (error) {
      if (tries === mostTries || !isHeld(error)) throw error
      await wait(milliseconds)
    }
  }
}

/**
 * For callers that check and rename in one step. The process stands still while it waits.
 * @param {string} from
 * @param {string} to
 */
export function renamePatientlySync(from, to) {
  const clock = new Int32Array(new SharedArrayBuffer(4))
  for (let tries = 1; ; tries++) {
    try {
      return renameSync(from, to)
    } catch (error) {
      if (tries === mostTries || !isHeld(error)) throw error
      Atomics.wait(clock, 0, 0, milliseconds)
    }
  }
}

/** @param {unknown} error */
function isHeld(error) {
  const code = error instanceof Error && 'code' in error ? String(error.code) : ''
  return process.platform === 'win32' && ['EPERM', 'EACCES', 'EBUSY'].includes(code)
}
