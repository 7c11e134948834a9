/**
 * Recovers a database that SQLite cannot read any more: its file is renamed, and a new one gets all
 * rows that are still readable.
 */

import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import Sqlite from 'better-sqlite3'
import { deleteIfPossible } from '#host/device/delete_files.ts'
import { damagedCopyOf } from '#platform/database.ts'
import { renamePatientlySync } from '../../scripts/patient_files.js'

export const isDamage = (error: unknown): boolean =>
  error instanceof Sqlite.SqliteError && /^SQLITE_(CORRUPT|NOTADB)/.test(error.code)

/** Renames the damaged file with its journal, in place of an earlier one. */
export function layAside(place: string): void {
  for (const ending of ['', '-journal', '-wal']) {
    const aside = `${damagedCopyOf(place)}${ending}`
    deleteIfPossible(aside)
    if (existsSync(`${place}${ending}`)) renamePatientlySync(`${place}${ending}`, aside)
  }
}

/**
 * Copies the readable rows into the new database at `place`, which has its tables already. Returns
 * their number.
 */
export function rescueRows(place: string, fresh: Sqlite.Database): number {
  const damaged = damagedCopyOf(place)
  const withNewHead = `${damaged}.part`
  try {
    const tables = fresh
      .prepare<[], string>(`SELECT name FROM sqlite_schema WHERE type = 'table'`)
      .pluck()
      .all()
      .filter((name) => !name.startsWith('sqlite_'))
    const rescued = rescueFrom(damaged, fresh, tables)
    if (rescued > 0) return rescued
    // The first page tells where the tables lie. A new file with the same tables has the same one.
    writeFileSync(withNewHead, withHeadOf(readFileSync(place), readFileSync(damaged)))
    return rescueFrom(withNewHead, fresh, tables)
  } finally {
    deleteIfPossible(withNewHead)
  }
}

function rescueFrom(path: string, fresh: Sqlite.Database, tables: readonly string[]): number {
  const damaged = new Sqlite(path, { readonly: true }).defaultSafeIntegers()
  const rescueAll = fresh.transaction(() =>
    tables.reduce((sum, table) => sum + rescueTable(table, damaged, fresh), 0),
  )
  try {
    return rescueAll()
  } finally {
    damaged.close()
  }
}

/** Reads the rows from both ends, up to the damage. */
function rescueTable(table: string, damaged: Sqlite.Database, fresh: Sqlite.Database): number {
  let rescued = 0
  let last: unknown = -(2n ** 63n)
  for (const order of ['ASC', 'DESC']) {
    try {
      const rows = damaged
        .prepare<[unknown], unknown[]>(
          `SELECT rowid, * FROM "${table}" NOT INDEXED WHERE rowid > ? ORDER BY rowid ${order}`,
        )
        .raw()
        .iterate(last)
      let insert: Sqlite.Statement<unknown[]> | undefined
      for (const [rowid, ...values] of rows) {
        const places = values.map(() => '?').join()
        insert ??= fresh.prepare(`INSERT OR IGNORE INTO "${table}" VALUES (${places})`)
        rescued += insert.run(values).changes
        if (order === 'ASC') last = rowid
      }
      break
    } catch (error) {
      if (!(error instanceof Sqlite.SqliteError)) throw error
    }
  }
  return rescued
}

const pageSizeAt = 16
const validForVersionAt = 92

function withHeadOf(fresh: Buffer, damaged: Buffer): Buffer {
  const head = fresh.subarray(0, fresh.readUInt16BE(pageSizeAt))
  const mended = Buffer.concat([head, damaged.subarray(head.length)])
  // The page count in the head is that of the new file. SQLite ignores it without this mark.
  mended.writeUInt32BE(0, validForVersionAt)
  return mended
}
