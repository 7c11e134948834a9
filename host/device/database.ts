/** The SQLite databases of the app: one connection for each file, whichever page asks. */

import { mkdirSync, statSync } from 'node:fs'
import { dirname, sep } from 'node:path'
import { setTimeout as wait } from 'node:timers/promises'
import Sqlite from 'better-sqlite3'
import { isDamage, layAside, rescueRows } from '#host/device/damaged_database.ts'
import type { DeviceService } from '#host/device/device_context.ts'
import type { Roots } from '#host/device/roots.ts'
import { endApart, runApart } from '#host/device/sql_apart.ts'
import { bindable, prepare } from '#host/device/sql_statements.ts'
import {
  type DatabaseOptions,
  type DatabaseService,
  databaseChannel,
  type SqlRow,
} from '#platform/database.ts'
import { serveHostService } from '#platform/host_service.ts'
import { SerialQueue } from '#platform/serial_queue.ts'
import { PlatformException } from '#platform/standard_codec.ts'

interface Connection {
  readonly database: Sqlite.Database
  /** The inode of the file, which tells whether it was deleted or replaced. */
  readonly file: number | undefined
}

/** The open connections, by the path of the file on disk. */
const connections = new Map<string, Connection>()
/** The options with which the app's own files are created, by their path. */
const recipes = new Map<string, DatabaseOptions>()
/** One queue for each file, so that no statement overtakes one that waits for a lock. */
const queues = new Map<string, SerialQueue>()

/** In milliseconds, how long the app waits for a file that another process has locked. */
const patience = { untilNextTry: 20, withTesters: 500, atMost: 5_000 }

export const serveDatabases: DeviceService = ({ roots, deviceClosed }, link) => {
  /**
   * Reopens a file that was closed, or that an earlier device process had open, without the app's
   * noticing; likewise after a tester has deleted or replaced the file.
   */
  const connect = (place: string): Sqlite.Database => {
    const open = connections.get(place)
    if (open && open.file === fileAt(place)) return open.database
    disconnect(place)
    const recipe = recipes.get(place)
    if (recipe) mkdirSync(dirname(place), { recursive: true })
    // No time-out: SQLite would block the whole device while it waits.
    const options = { fileMustExist: !recipe, timeout: 0 }
    const database = new Sqlite(place, options).defaultSafeIntegers()
    try {
      if (recipe) createOnce(database, recipe)
    } catch (error) {
      database.close()
      throw error
    }
    connections.set(place, { database, file: fileAt(place) })
    return database
  }

  const use = async <Result>(path: string, work: (database: Sqlite.Database) => Result) => {
    const place = roots.resolve(path)
    return queueOf(place).run(async () => {
      const start = performance.now()
      for (;;) {
        if (deviceClosed.aborted) throw new Error('the phone is switched off')
        try {
          return attempt(path, place, work)
        } catch (error) {
          const waited = performance.now() - start
          if (!isLocked(error) || waited > patience.atMost) throw error
          if (waited > patience.withTesters) endApart(place, 'the app needed the file')
          await wait(patience.untilNextTry)
        }
      }
    })
  }

  const attempt = <Result>(
    path: string,
    place: string,
    work: (database: Sqlite.Database) => Result,
  ): Result => {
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
      await use(path, (database) => options && createOnce(database, options))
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
            const { changes, lastInsertRowid } = prepare(database, sql).run(bindable(values))
            return { changes, lastInsertId: lastInsertRowid }
          })
        // A single statement is a transaction by itself, and some run in no other.
        return statements.length === 1 ? runAll() : database.transaction(runAll)()
      })
    },
    runApart: async (path, statements, longest) =>
      runApart({ place: roots.resolve(path), statements }, longest),
    async close(path) {
      const place = roots.resolve(path)
      await queueOf(place).run(() => disconnect(place))
    },
  }
  serveHostService(databaseChannel, link, service)
}

function queueOf(place: string): SerialQueue {
  const queue = queues.get(place) ?? new SerialQueue()
  queues.set(place, queue)
  return queue
}

const isLocked = (error: unknown): boolean =>
  error instanceof Sqlite.SqliteError && error.code.startsWith('SQLITE_BUSY')

/**
 * Runs `change` while no database at or below these places is open: Windows neither deletes nor
 * replaces open files. Statements that come meanwhile wait.
 */
export function withoutDatabases<Result>(
  places: readonly string[],
  change: () => Promise<Result>,
): Promise<Result> {
  // A database also has files beside it open.
  const names = places.map((place) => place.replace(/-(journal|shm|wal)$/, ''))
  const isBelow = (database: string) =>
    names.some((name) => `${database}${sep}`.startsWith(`${name}${sep}`))
  let run = change
  // Always in the same order, so that two changes cannot wait for each other.
  for (const [database, queue] of queues) {
    if (!isBelow(database)) continue
    const next = run
    run = () =>
      queue.run(() => {
        disconnect(database)
        return next()
      })
  }
  return run()
}

/** Closes the databases of a phone that is switched off. */
export function closeDatabases({ folder }: Roots): void {
  for (const place of connections.keys()) if (place.startsWith(folder)) disconnect(place)
  endApart(folder, 'the phone was switched off')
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
