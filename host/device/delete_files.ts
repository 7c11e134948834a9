/** Deletes files and folders at once, also on Windows. */

import { lstatSync, readdirSync, rmdirSync, unlinkSync } from 'node:fs'
import { join } from 'node:path'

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
