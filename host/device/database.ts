/** The SQLite databases of the app: one connection for each file, whichever page asks. */

import { mkdirSync, statSync } from 'node:fs'
import { dirname } from 'node:path'
import Sqlite from 'better-sqlite3'
import { isDamage, layAside, rescueRows } from '#host/device/damaged_database.ts'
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

interface Connection {
  readonly database: Sqlite.Database
  /** Tells whether the file still lies where it was opened. */
  readonly file: number | undefined
}

/** By the place of the file on disk. */
const connections = new Map<string, Connection>()
/** How the app's own files are made, by their place. */
const recipes = new Map<string, DatabaseOptions>()

export const serveDatabases: DeviceService = ({ roots, deviceClosed }, link) => {
  /**
   * Opens a file again that was closed, or that an earlier device process had open: the app does
   * not learn of either. Nor does it of a tester who has deleted the file, or put another in its place.
   */
  const connect = (place: string): Sqlite.Database => {
    const open = connections.get(place)
    if (open && open.file === fileAt(place)) return open.database
    disconnect(place)
    const recipe = recipes.get(place)
    if (recipe) mkdirSync(dirname(place), { recursive: true })
    const database = new Sqlite(place, { fileMustExist: !recipe }).defaultSafeIntegers()
    try {
      if (recipe) createOnce(database, recipe)
    } catch (error) {
      database.close()
      throw error
    }
    connections.set(place, { database, file: fileAt(place) })
    return database
  }
  deviceClosed.addEventListener('abort', () => {
    for (const place of connections.keys()) if (place.startsWith(roots.folder)) disconnect(place)
  })

  const use = <Result>(path: string, work: (database: Sqlite.Database) => Result): Result => {
    const place = roots.resolve(path)
    try {
      return work(connect(place))
    } catch (error) {
      if (!isDamage(error) || !recipes.has(place)) throw error
      console.error(`${path} is damaged and begun anew:`, error)
      disconnect(place)
      layAside(place)
      const database = connect(place)
      console.error(`${rescueRows(place, database)} rows of ${path} could be rescued`)
      return work(database)
    }
  }

  const service: DatabaseService = {
    async open(path, options) {
      if (options) recipes.set(roots.resolve(path), options)
      use(path, (database) => options && createOnce(database, options))
    },
    async query(path, sql, values) {
      return use(path, (database) => {
        const statement = prepare(database, sql)
        if (statement.reader) return statement.all(bindable(values)) as SqlRow[]
        statement.run(bindable(values))
        return []
      })
    },
    async run(path, statements) {
      return use(path, (database) => {
        const runAll = () =>
          statements.map(({ sql, values }) => {
            const { changes, lastInsertRowid } = prepare(database, sql).run(bindable(values ?? []))
            return { changes, lastInsertId: lastInsertRowid }
          })
        // A single statement is a transaction by itself, and some run in no other.
        return statements.length === 1 ? runAll() : database.transaction(runAll)()
      })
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
  connections.get(place)?.database.close()
  connections.delete(place)
}

const fileAt = (place: string) => statSync(place, { throwIfNoEntry: false })?.ino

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
