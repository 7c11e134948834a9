/**
 * SQLite databases of the app. Values are always bound as parameters. The codes of failures stand
 * in `media_failure.ts`.
 */

import { directories } from '#platform/files.ts'
import { hostService, serviceContract } from '#platform/host_service.ts'
import { once } from '#platform/once.ts'

export type SqlValue = null | number | bigint | string | Uint8Array
export type SqlRow = Readonly<Record<string, SqlValue>>

export interface SqlStatement {
  readonly sql: string
  readonly values?: readonly SqlValue[]
}

export interface SqlOutcome {
  readonly changes: number
  readonly lastInsertId: number | bigint
}

/** The result of a statement that was run by `runApart`. */
export interface SqlResult {
  /** Null for a statement that returns no rows. */
  readonly rows: SqlRow[] | null
  readonly changes: number
  /** Why it failed. */
  readonly error: string | null
  /** In milliseconds; null for a statement that was stopped, or never began. */
  readonly time: number | null
}

export interface DatabaseOptions {
  readonly version: number
  /** Run once, in one transaction, when the file is new. */
  readonly create: readonly string[]
}

export interface DatabaseService {
  /**
   * Opens the file, once for all callers, and creates it where there is none. Without options the
   * file must exist and is taken as it is. With options it is created again when it has been
   * deleted or is damaged, even while it is in use. `damagedCopyOf` tells where the damaged bytes
   * are kept; rows that are still readable move to the new file.
   */
  open(path: string, options: DatabaseOptions | null): Promise<void>
  query(path: string, sql: string, values: readonly SqlValue[]): Promise<SqlRow[]>
  /** All statements in one transaction: every one is carried out, or none. */
  run(path: string, statements: readonly SqlStatement[]): Promise<SqlOutcome[]>
  /**
   * For debug tools: runs statements on a connection of their own, beside the app's. A failure does
   * not stop the statements after it. A statement that blocks the app or takes more than `longest`
   * milliseconds is interrupted and fails. An open transaction is rolled back at the end.
   */
  runApart(path: string, statements: readonly SqlStatement[], longest: number): Promise<SqlResult[]>
  /** The file is opened again for the next statement, if there is one. */
  close(path: string): Promise<void>
}

/** Where the bytes of the last damaged file lie. */
export const damagedCopyOf = (path: string) => `${path}.damaged`

export const databaseChannel = serviceContract<DatabaseService>('plumo.host/database')
const service = hostService(databaseChannel)

export class Database {
  private constructor(readonly path: string) {}

  /** Opens a database file, or makes it when it is new. Without options it must be there. */
  static async open(path: string, options?: DatabaseOptions): Promise<Database> {
    await service.open(path, options ?? null)
    return new Database(path)
  }

  query<T extends object = SqlRow>(sql: string, values: readonly SqlValue[] = []): Promise<T[]> {
    return service.query(this.path, sql, values) as unknown as Promise<T[]>
  }

  async run(sql: string, values: readonly SqlValue[] = []): Promise<SqlOutcome> {
    const [outcome] = await service.run(this.path, [{ sql, values }])
    return outcome as SqlOutcome
  }

  /** Carries out all statements, or none. */
  transaction(statements: readonly SqlStatement[]): Promise<SqlOutcome[]> {
    return service.run(this.path, statements)
  }

  close(): Promise<void> {
    return service.close(this.path)
  }
}

export const runSqlApart = (path: string, statements: readonly SqlStatement[], longest = 10_000) =>
  service.runApart(path, statements, longest)

/** A database of the app, which is opened with the first use. A failed opening is tried again. */
export function appDatabase(name: string, create: readonly string[]): () => Promise<Database> {
  const path = `${directories.databases}/${name}`
  return once(() => Database.open(path, { version: 1, create }))
}
