/** SQLite databases of the app. Values are always bound as parameters. */

import { hostService } from '#platform/host_service.ts'

export type SqlValue = null | number | bigint | string | Uint8Array
export type SqlRow = Readonly<Record<string, SqlValue>>

export interface SqlStatement {
  readonly sql: string
  readonly values?: readonly SqlValue[]
}

export interface SqlOutcome {
  readonly changes: number
  readonly lastInsertId: number
}

export interface DatabaseOptions {
  readonly version: number
  /** Run once, in one transaction, when the file is new. */
  readonly create: readonly string[]
}

export interface DatabaseService {
  /** Opens the file, or makes it. A file that is open already stays as it is. */
  open(path: string, options: DatabaseOptions | null): Promise<void>
  query(path: string, sql: string, values: readonly SqlValue[]): Promise<SqlRow[]>
  /** All statements in one transaction: every one is carried out, or none. */
  run(path: string, statements: readonly SqlStatement[]): Promise<SqlOutcome[]>
  close(path: string): Promise<void>
}

export const databaseChannel = 'plumo.host/database'
const service = hostService<DatabaseService>(databaseChannel)
const opened = new Map<string, Promise<Database>>()

export class Database {
  private constructor(readonly path: string) {}

  /**
   * Opens a database file once, however often it is asked for. Without options the file is taken
   * as it is. A failed opening is forgotten, so that the next call tries again.
   */
  static open(path: string, options?: DatabaseOptions): Promise<Database> {
    const known = opened.get(path)
    if (known) return known
    const opening = service.open(path, options ?? null).then(
      () => new Database(path),
      (error) => {
        opened.delete(path)
        throw error
      },
    )
    opened.set(path, opening)
    return opening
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

  async close(): Promise<void> {
    opened.delete(this.path)
    await service.close(this.path)
  }
}
