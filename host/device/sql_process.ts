/** The process in which `sql_apart.ts` runs statements. It can be ended in the middle of one. */

import Sqlite from 'better-sqlite3'
import type { SqlOrder, SqlReport } from '#host/device/sql_apart.ts'
import { bindable, prepare, reachesFiles } from '#host/device/sql_statements.ts'
import type { SqlResult, SqlRow, SqlStatement } from '#platform/database.ts'

const mostRows = 100_000

process.on('disconnect', () => process.exit())
process.on('message', (order: SqlOrder) => carryOut(order))

async function carryOut({ place, statements }: SqlOrder): Promise<void> {
  let connection: Sqlite.Database | null = null
  try {
    connection = new Sqlite(place, { fileMustExist: true }).defaultSafeIntegers()
    for (const statement of statements) {
      const result = run(connection, statement)
      await report({ result, isInTransaction: connection.inTransaction })
    }
  } catch (error) {
    await report({ failure: messageOf(error) })
  } finally {
    connection?.close()
  }
}

/** Waits until it has left: the next statement may never end. */
const report = (message: SqlReport) =>
  new Promise<void>((resolve) => {
    process.send?.(message, () => resolve())
  })

function run(connection: Sqlite.Database, { sql, values }: SqlStatement): SqlResult {
  try {
    const statement = prepare(connection, sql, reachesFiles)
    if (statement.reader) {
      const rows: SqlRow[] = []
      for (const row of statement.iterate(bindable(values))) {
        if (rows.length === mostRows)
          throw new RangeError(`more than ${mostRows} rows: set a LIMIT`)
        rows.push(row as SqlRow)
      }
      return { rows, changes: 0, lastInsertId: 0, error: null }
    }
    const { changes, lastInsertRowid } = statement.run(bindable(values))
    return { rows: null, changes, lastInsertId: lastInsertRowid, error: null }
  } catch (error) {
    return { rows: null, changes: 0, lastInsertId: 0, error: messageOf(error) }
  }
}

const messageOf = (error: unknown) => (error instanceof Error ? error.message : String(error))
