/** Keeps a data folder to one start: two would overwrite what the other has stored. */

import { mkdirSync } from 'node:fs'
import { join } from 'node:path'
import { Obstacle } from './run.js'

/**
 * Takes the folder, and makes it where it is missing. The lock is one of the system: it ends with this
 * process, also when that is killed.
 * @param {string} folder
 */
export async function claimFolder(folder) {
  // Not at the top: a fresh clone installs its packages first.
  const { default: Database } = await import('better-sqlite3')
  try {
    mkdirSync(folder, { recursive: true, mode: 0o700 })
    // A start that was ended a moment ago may still hold it.
    const lock = new Database(join(folder, 'lock'), { timeout: 2_000 })
    // A journal on the disk would need room, and a phone starts on a full disk, too.
    lock.exec('PRAGMA journal_mode = MEMORY; BEGIN IMMEDIATE')
    // Otherwise garbage collection would close it.
    process.once('exit', () => lock.close())
  } catch (error) {
    const isTaken = error instanceof Database.SqliteError && error.code === 'SQLITE_BUSY'
    throw new Obstacle(
      isTaken
        ? `The data folder ${folder} is in use: end the program that uses it, or choose another one with PLUMO_DATA.`
        : `The data folder ${folder} cannot be written: choose another one with PLUMO_DATA.`,
    )
  }
}
