/**
 * Renames and deletes files. On Windows a virus scanner or the search index holds a file for a moment
 * after it was written, and both fail: this tries again for some two seconds.
 */

import { renameSync } from 'node:fs'
import { rename, rm } from 'node:fs/promises'
import { setTimeout as wait } from 'node:timers/promises'

const patience = 2_000
const untilNextTry = 50

/**
 * @param {string} from
 * @param {string} to
 */
export const renamePatiently = (from, to) => patiently(() => rename(from, to))

/**
 * Where there is nothing, that is fine too.
 * @param {string} place
 * @param {{ recursive?: boolean }} [options]
 */
export const deletePatiently = (place, { recursive = false } = {}) =>
  patiently(() => rm(place, { recursive, force: true }))

/** @param {() => Promise<void>} change */
async function patiently(change) {
  const start = performance.now()
  for (;;) {
    try {
      return await change()
    } catch (error) {
      if (!isHeld(error, start)) throw error
      await wait(untilNextTry)
    }
  }
}

/**
 * For callers that check and rename in one step. The process stands still while it waits.
 * @param {string} from
 * @param {string} to
 */
export function renamePatientlySync(from, to) {
  const start = performance.now()
  const clock = new Int32Array(new SharedArrayBuffer(4))
  for (;;) {
    try {
      return renameSync(from, to)
    } catch (error) {
      if (!isHeld(error, start)) throw error
      Atomics.wait(clock, 0, 0, untilNextTry)
    }
  }
}

/** A folder whose deleted files are still held is not empty yet. */
const codes = ['EPERM', 'EACCES', 'EBUSY', 'ENOTEMPTY']

/**
 * @param {unknown} error
 * @param {number} start
 */
function isHeld(error, start) {
  if (process.platform !== 'win32' || performance.now() - start > patience) return false
  return error instanceof Error && 'code' in error && codes.includes(String(error.code))
}
