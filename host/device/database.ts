/** The SQLite databases of the app: one connection for each file, whichever page asks. */

import { mkdirSync } from 'node:fs'
import { dirname } from 'node:path'
import Sqlite from 'better-sqlite3'
import type { DeviceService } from '#host/device/device_context.ts'
import {
  type DatabaseOptions,
  type DatabaseService,
  databaseChannel,
  type SqlRow,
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

const spaceAndComments = /^(?:[\s;]+|--[^\n]*|\/\*[\s\S]*?(?:\*\/|$))*/
/**
 * Statements that reach files of their own choice, and those that would end somebody else's
 * transaction or leave one open.
 */
const refused = /^(?:ATTACH|VACUUM\b[\s\S]*\bINTO|BEGIN|COMMIT|END|ROLLBACK|SAVEPOINT|RELEASE)\b/i

function prepare(connection: Sqlite.Database, sql: string): Sqlite.Statement<unknown[]> {
  const [word] = sql.replace(spaceAndComments, '').match(refused) ?? []
  if (word) throw new PlatformException('forbidden', `"${word}" is not for the app to use`)
  return connection.prepare(sql)
}

/** Whole numbers are bound as integers; the binding itself would take every number for a double. */
function bindable(values: readonly SqlValue[]): SqlValue[] {
  return values.map((value) => (Number.isSafeInteger(value) ? BigInt(value as number) : value))
}
