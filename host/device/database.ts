/** The SQLite databases of the app: one connection for each file, whichever page asks. */

import { mkdirSync } from 'node:fs'
import { dirname } from 'node:path'
import Sqlite from 'better-sqlite3'
import type { DeviceService } from '#host/device/device_context.ts'
import {
  type DatabaseOptions,
  type DatabaseService,
  databaseChannel,
  type SqlResult,
  type SqlRow,
  type SqlStatement,
  type SqlValue,
} from '#platform/database.ts'
import { serveHostService } from '#platform/host_service.ts'
import { PlatformException } from '#platform/standard_codec.ts'

/** By the place of the file on disk. */
const connections = new Map<string, Sqlite.Database>()

export const serveDatabases: DeviceService = ({ roots, deviceClosed }, link) => {
  /**
   * Opens a file again that was closed, or that an earlier device process had open: the app does
   * not learn of either.
   */
  const connect = (place: string, { create } = { create: false }): Sqlite.Database => {
    const open = connections.get(place)
    if (open) return open
    if (create) mkdirSync(dirname(place), { recursive: true })
    const connection = new Sqlite(place, { fileMustExist: !create }).defaultSafeIntegers()
    connections.set(place, connection)
    deviceClosed.addEventListener('abort', () => disconnect(place), { once: true })
    return connection
  }

  const service: DatabaseService = {
    async open(path, options) {
      const place = roots.resolve(path)
      try {
        const connection = connect(place, { create: options !== null })
        if (options) createOnce(connection, options)
      } catch (error) {
        disconnect(place)
        throw error
      }
    },
    async query(path, sql, values) {
      const statement = prepare(connect(roots.resolve(path)), sql)
      if (statement.reader) return statement.all(bindable(values)) as SqlRow[]
      statement.run(bindable(values))
      return []
    },
    async run(path, statements) {
      const connection = connect(roots.resolve(path))
      const runAll = () =>
        statements.map(({ sql, values }) => {
          const { changes, lastInsertRowid } = prepare(connection, sql).run(bindable(values ?? []))
          return { changes, lastInsertId: lastInsertRowid }
        })
      // A single statement is a transaction by itself, and some run in no other.
      return statements.length === 1 ? runAll() : connection.transaction(runAll)()
    },
    async runApart(path, statements) {
      const connection = new Sqlite(roots.resolve(path), { fileMustExist: true })
      connection.defaultSafeIntegers()
      try {
        return statements.map((statement) => runForDebugging(connection, statement))
      } finally {
        connection.close()
      }
    },
    async close(path) {
      disconnect(roots.resolve(path))
    },
  }
  serveHostService(databaseChannel, link, service)
}

function disconnect(place: string): void {
  connections.get(place)?.close()
  connections.delete(place)
}

/** A file without a version is new, or its creation has failed before. */
function createOnce(connection: Sqlite.Database, { version, create }: DatabaseOptions): void {
  if (!Number.isInteger(version) || version < 1) {
    throw new PlatformException('invalid', `${version} is no version of a database`)
  }
  if (connection.pragma('user_version', { simple: true }) !== 0n) return
  const createAll = connection.transaction(() => {
    for (const sql of create) prepare(connection, sql).run()
    connection.pragma(`user_version = ${version}`)
  })
  createAll()
}

function runForDebugging(connection: Sqlite.Database, { sql, values }: SqlStatement): SqlResult {
  try {
    const statement = prepare(connection, sql, reachesFiles)
    if (statement.reader) {
      const rows = statement.all(bindable(values ?? [])) as SqlRow[]
      return { rows, changes: 0, lastInsertId: 0, error: null }
    }
    const { changes, lastInsertRowid } = statement.run(bindable(values ?? []))
    return { rows: null, changes, lastInsertId: lastInsertRowid, error: null }
  } catch (error) {
    const message = error instanceof Error ? error.message : String(error)
    return { rows: null, changes: 0, lastInsertId: 0, error: message }
  }
}

const spaceAndComments = /^(?:[\s;]+|--[^\n]*|\/\*[\s\S]*?(?:\*\/|$))*/
/** Statements that reach files of their own choice. */
const reachesFiles = /^(?:ATTACH|VACUUM\b[\s\S]*\bINTO)\b/i
/** These would also end somebody else's transaction, or leave one open. */
const refused = /^(?:ATTACH|VACUUM\b[\s\S]*\bINTO|BEGIN|COMMIT|END|ROLLBACK|SAVEPOINT|RELEASE)\b/i

function prepare(
  connection: Sqlite.Database,
  sql: string,
  forbidden = refused,
): Sqlite.Statement<unknown[]> {
  const [word] = sql.replace(spaceAndComments, '').match(forbidden) ?? []
  if (word) throw new PlatformException('forbidden', `"${word}" is not for the app to use`)
  return connection.prepare(sql)
}

/** Whole numbers are bound as integers; the binding itself would take every number for a double. */
function bindable(values: readonly SqlValue[]): SqlValue[] {
  return values.map((value) => (Number.isSafeInteger(value) ? BigInt(value as number) : value))
}
