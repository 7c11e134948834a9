/** Deletes files and folders, also on Windows. Where there is nothing, that is fine too. */

import { lstatSync, readdirSync, rmdirSync, unlinkSync } from 'node:fs'
import { rm } from 'node:fs/promises'
import { join } from 'node:path'
import { setTimeout as wait } from 'node:timers/promises'

/**
 * On Windows virus scanners hold for a moment what was just written: this tries again for some two
 * seconds. With `maxRetries` Node would do so for each folder on the way, and in each try anew.
 */
export async function deletePatiently(place: string, { recursive = false } = {}): Promise<void> {
  const start = performance.now()
  for (;;) {
    try {
      return await rm(place, { recursive, force: true })
    } catch (error) {
      if (process.platform !== 'win32' || performance.now() - start > 2_000) throw error
      await wait(50)
    }
  }
}

/** With all that is in it. What cannot be deleted is logged and stays. */
export function deleteIfPossible(place: string): void {
  try {
    deleteNow(place)
  } catch (error) {
    console.error(error)
  }
}

/**
 * In some versions of Node for Windows `rmSync` deletes nothing, and says nothing, where the path has
 * Chinese letters.
 */
function deleteNow(place: string): void {
  const found = lstatSync(place, { throwIfNoEntry: false })
  if (found?.isDirectory()) {
    for (const name of readdirSync(place)) deleteNow(join(place, name))
    rmdirSync(place)
  } else if (found) unlinkSync(place)
}
