/** Prepares statements that come from the app, or from testers who look into it. */

import type Sqlite from 'better-sqlite3'
import type { SqlValue } from '#platform/database.ts'
import { PlatformException } from '#platform/standard_codec.ts'

const spaceAndComments = /^(?:[\s;]+|--[^\n]*|\/\*[\s\S]*?(?:\*\/|$))*/
/** Statements that reach files of their own choice. */
export const reachesFiles = /^(?:ATTACH|VACUUM\b[\s\S]*\bINTO)\b/i
/**
 * On a shared connection, these could also end the transaction of another caller, or leave one
 * open.
 */
const refused = /^(?:ATTACH|VACUUM\b[\s\S]*\bINTO|BEGIN|COMMIT|END|ROLLBACK|SAVEPOINT|RELEASE)\b/i

export function prepare(
  connection: Sqlite.Database,
  sql: string,
  forbidden = refused,
): Sqlite.Statement<unknown[]> {
  const [word] = sql.replace(spaceAndComments, '').match(forbidden) ?? []
  if (word) throw new PlatformException('forbidden', `"${word}" is not for the app to use`)
  return connection.prepare(sql)
}

/** Whole numbers are bound as integers; the binding itself would take every number for a double. */
export function bindable(values: readonly SqlValue[] = []): SqlValue[] {
  return values.map((value) => (Number.isSafeInteger(value) ? BigInt(value as number) : value))
}
