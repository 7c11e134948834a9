/** The calls for the app's SQLite files. Large numbers keep all their digits. */

import { get, post } from '#debug_page/connection/calls.ts'
import { formatJson, parseExactly } from '#debug_page/connection/json.ts'
import type { DbCell, DbFile, ExecResult } from '#packages/q_debug_tools/contract.ts'

/**
 * Names a table together with its file, since the same table name may occur in several files.
 */
export interface TablePlace {
  readonly file: DbFile
  readonly table: string
}

export const rowsPerPage = 100

/** Searches for files again, and returns all of them. */
export async function scanDatabases(): Promise<readonly DbFile[]> {
  return Object.values(await post<Record<string, DbFile>>('/api/dbview/scan'))
}

/**
 * A null list counts as no tables. A failed request still rejects, so a caller that reads many
 * files must catch each one.
 */
export const readTables = async ({ id }: DbFile): Promise<readonly string[]> =>
  (await get<{ tables: string[] | null }>(`/api/dbview/db/${id}/info`)).tables ?? []

/**
 * The table name is a single segment of the path and has to be encoded: a/b becomes a%2Fb instead
 * of two segments.
 */
const tablePath = ({ file, table }: TablePlace) =>
  `/api/dbview/db/${file.id}/table/${encodeURIComponent(table)}`

export const infoPath = (place: TablePlace): string => `${tablePath(place)}/info`

/**
 * Pages count from 0, so page 2 asks for offset=200&limit=100.
 */
export const rowsPath = (place: TablePlace, page: number): string =>
  `${tablePath(place)}/data?offset=${page * rowsPerPage}&limit=${rowsPerPage}`

export const execute = ({ id }: DbFile, sql: string): Promise<ExecResult> =>
  post(`/api/dbview/db/${id}/execute`, { sql }, parseExactly)

/**
 * The key travels as text, so 12 is sent as "12", in a list with this one entry.
 */
export const deleteRow = (place: TablePlace, pk: string, key: DbCell): Promise<unknown> =>
  post(`${tablePath(place)}/delete`, { pk, keys: [String(key)] })

/** Rejects if the app has deleted the row meanwhile. */
export async function updateCell(
  place: TablePlace,
  key: { readonly pk: string; readonly value: DbCell },
  column: string,
  value: DbCell,
): Promise<void> {
  // The key value is sent as text, while the new value keeps its own type and goes through
  // formatJson.
  const { sqlResult } = await post<ExecResult>(
    `${tablePath(place)}/update`,
    formatJson({ pk: key.pk, pkValue: String(key.value), newValues: { [column]: value } }),
  )
  // The count is read from the wording of the message; the comma makes sure that the number ends
  // after the 0.
  if (sqlResult[0]?.message.startsWith('Affected rows: 0,')) {
    throw new Error(`没有保存：${key.pk} = ${key.value} 这一行已经不在了`)
  }
}

export const cellText = (cell: DbCell | undefined): string => {
  // This has to come first: typeof null is 'object' too, and the next line would then read the
  // length of null.
  if (cell === null || cell === undefined) return 'NULL'
  return typeof cell === 'object' ? `BLOB · ${cell.length} B` : String(cell)
}
