/** The process in which `sql_apart.ts` runs statements. It can be ended in the middle of one. */

import Sqlite from 'better-sqlite3'
import type { SqlOrder, SqlReport } from '#host/device/sql_apart.ts'
import { bindable, prepare, reachesFiles } from '#host/device/sql_statements.ts'
import type { SqlResult, SqlRow, SqlStatement } from '#platform/database.ts'

/** More than anybody can look at: the app's page has to take them all at once. */
const mostRows = 100_000
const mostBytes = 64 * 1024 ** 2

process.on('disconnect', () => process.exit())
process.on('message', (order: SqlOrder) => carryOut(order))

async function carryOut({ place, statements }: SqlOrder): Promise<void> {
  let connection: Sqlite.Database | null = null
  try {
    connection = new Sqlite(place, { fileMustExist: true }).defaultSafeIntegers()
    for (const statement of statements) {
      const start = performance.now()
      const outcome = run(connection, statement)
      const result = { ...outcome, time: Math.round(performance.now() - start) }
      await report({ result, isInTransaction: connection.inTransaction })
    }
  } catch (error) {
    await report({ failure: messageOf(error) })
  } finally {
    connection?.close()
  }
}

/** Resolves when the message has been sent: the next statement may never end. */
const report = (message: SqlReport) =>
  new Promise<void>((resolve) => {
    process.send?.(message, () => resolve())
  })

function run(connection: Sqlite.Database, { sql, values }: SqlStatement): Omit<SqlResult, 'time'> {
  try {
    const statement = prepare(connection, sql, reachesFiles)
    if (statement.reader) {
      const rows = readRows(statement.iterate(bindable(values)) as Iterable<SqlRow>)
      // With RETURNING each changed row comes back.
      return { rows, changes: statement.readonly ? 0 : rows.length, error: null }
    }
    return { rows: null, changes: statement.run(bindable(values)).changes, error: null }
  } catch (error) {
    return { rows: null, changes: 0, error: messageOf(error) }
  }
}

function readRows(source: Iterable<SqlRow>): SqlRow[] {
  const rows: SqlRow[] = []
  let bytes = 0
  for (const row of source) {
    for (const value of Object.values(row)) {
      if (typeof value === 'string' || value instanceof Uint8Array) bytes += value.length
    }
    rows.push(row)
    if (rows.length > mostRows || bytes > mostBytes) {
      throw new RangeError('these are too many rows to look at: set a LIMIT')
    }
  }
  return rows
}

const messageOf = (error: unknown) => (error instanceof Error ? error.message : String(error))
