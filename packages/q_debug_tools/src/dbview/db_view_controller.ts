/** Reads and changes the app's SQLite files: tables, columns, rows, and any SQL statement. */

import type {
  DbFile,
  DbRow,
  ExecResult,
  TableColumn,
  TableInfo,
} from '#packages/q_debug_tools/contract.ts'
import { firstWord, splitSql } from '#packages/q_debug_tools/src/dbview/split_sql.ts'
import { debugPrint } from '#packages/q_debug_tools/src/logwatcher/debug_print.ts'
import {
  runSqlApart,
  type SqlResult,
  type SqlRow,
  type SqlStatement,
  type SqlValue,
} from '#platform/database.ts'
import { directories, files } from '#platform/files.ts'

/** The files of all scans since the start of the app, in the order in which they were found. */
const dbFiles = new Map<string, DbFile>()

export const listDbFiles = (): readonly DbFile[] => [...dbFiles.values()]
export const findDbFile = (id: string): DbFile | undefined =>
  listDbFiles().find((file) => String(file.id) === id)

/** The limit for nested folders, since links may form a circle. */
const deepestFolder = 16

/** Searches for SQLite files. Rejects, and adds nothing, if a folder cannot be listed. */
export async function scanDbFile(): Promise<void> {
  const { documents, support, temporary, databases } = directories
  const found: string[] = []
  for (const folder of [databases, documents, support, temporary]) {
    debugPrint(`scan dir: ${folder}`)
    found.push(...(await scanDir(folder, deepestFolder)))
  }
  for (const path of found) {
    const alias = path.slice(path.lastIndexOf('/') + 1)
    if (!dbFiles.has(path)) dbFiles.set(path, { id: dbFiles.size + 1, alias, path })
  }
}

async function scanDir(folder: string, depth: number): Promise<string[]> {
  const paths = (await files.list(folder)).map((name) => `${folder}/${name}`)
  const infos = await Promise.all(paths.map((path) => files.info(path)))
  const found: string[] = []
  for (const [index, path] of paths.entries()) {
    if (infos[index]?.isDirectory) {
      if (depth > 0) found.push(...(await scanDir(path, depth - 1)))
    } else if (path.toLowerCase().endsWith('.db')) found.push(path)
  }
  return found
}

export async function getTables({ path }: DbFile): Promise<string[]> {
  const sql = 'SELECT name FROM sqlite_master WHERE type = ?'
  return (await select(path, sql, ['table'])).map(({ name }) => String(name))
}

export async function getTableInfo(file: DbFile, table: string): Promise<TableInfo> {
  const columns = await getColumns(file, table)
  const [row] = await select(file.path, `SELECT COUNT(*) AS c FROM ${quoted(table)}`)
  return { columns, count: Number(row?.c) }
}

export async function getTableData(
  file: DbFile,
  table: string,
  offset: number,
  limit: number,
): Promise<readonly DbRow[]> {
  await checkTable(file, table)
  const sql = `SELECT * FROM ${quoted(table)} LIMIT ?, ?`
  return (await select(file.path, sql, [offset, limit])).map(dbRow)
}

export async function deleteTableData(
  file: DbFile,
  table: string,
  pk: string,
  keys: readonly string[],
): Promise<ExecResult> {
  await checkColumns(file, table, [pk])
  const places = keys.map(() => '?').join(', ')
  return change(file, {
    sql: `DELETE FROM ${quoted(table)} WHERE ${quoted(pk)} IN (${places})`,
    values: keys,
  })
}

export async function updateTableData(
  file: DbFile,
  table: string,
  key: { readonly pk: string; readonly pkValue: string },
  newValues: ReadonlyMap<string, SqlValue>,
): Promise<ExecResult> {
  await checkColumns(file, table, [key.pk, ...newValues.keys()])
  if (!newValues.size) throw new TypeError('there are no new values')
  const changes = Array.from(newValues.keys(), (name) => `${quoted(name)} = ?`).join(', ')
  return change(file, {
    sql: `UPDATE ${quoted(table)} SET ${changes} WHERE ${quoted(key.pk)} = ?`,
    values: [...newValues.values(), key.pkValue],
  })
}

/** Runs all statements. Those that fail have their errors in the messages. */
export async function executeSql({ path }: DbFile, sql: string): Promise<ExecResult> {
  const pieces = splitSql(sql)
  for (const piece of pieces) debugPrint(`execute SQL: ${piece}`)
  const results = await runSqlApart(
    path,
    pieces.map((piece) => ({ sql: piece })),
  )
  return {
    sqlResult: results.map((result, index) => {
      const piece = pieces[index] ?? ''
      return { sql: piece, message: messageOf(piece, result), isFailure: result.error !== null }
    }),
    dataResult: results.flatMap(({ rows }, index) =>
      rows && firstWord(pieces[index] ?? '') === 'SELECT' ? [rows.map(dbRow)] : [],
    ),
  }
}

function messageOf(statement: string, { error, changes, time }: SqlResult): string {
  const isChange = ['INSERT', 'UPDATE', 'DELETE'].includes(firstWord(statement))
  const outcome = error ?? (isChange ? `Affected rows: ${changes}` : 'OK')
  return time === null ? outcome : `${outcome}, Time: ${time}ms`
}

async function change({ path }: DbFile, statement: SqlStatement): Promise<ExecResult> {
  const message = messageOf(statement.sql, await runOne(path, statement))
  return { sqlResult: [{ sql: '', message, isFailure: false }], dataResult: [] }
}

const dbRow = (row: SqlRow): DbRow =>
  Object.fromEntries(
    Object.entries(row).map(([name, value]) => [
      name,
      value instanceof Uint8Array ? Array.from(value) : value,
    ]),
  )

async function getColumns(file: DbFile, table: string): Promise<TableColumn[]> {
  await checkTable(file, table)
  const rows = await select(file.path, `PRAGMA table_info(${quoted(table)})`)
  return rows.map(({ cid, name, type, notnull, pk }) => ({
    cid: Number(cid),
    name: String(name),
    type: String(type),
    notnull: Number(notnull),
    pk: Number(pk),
  }))
}

async function checkTable(file: DbFile, table: string): Promise<void> {
  if (!(await getTables(file)).includes(table)) throw new TypeError(`there is no table "${table}"`)
}

async function checkColumns(file: DbFile, table: string, names: readonly string[]): Promise<void> {
  const known = (await getColumns(file, table)).map(({ name }) => name)
  const unknown = names.find((name) => !known.includes(name))
  if (unknown !== undefined) throw new TypeError(`"${table}" has no column "${unknown}"`)
}

const quoted = (name: string) => `"${name.replaceAll('"', '""')}"`

async function select(
  path: string,
  sql: string,
  values: readonly SqlValue[] = [],
): Promise<readonly SqlRow[]> {
  return (await runOne(path, { sql, values })).rows ?? []
}

async function runOne(path: string, statement: SqlStatement): Promise<SqlResult> {
  const [result] = await runSqlApart(path, [statement])
  if (!result || result.error !== null) throw new Error(result?.error ?? 'there is no result')
  return result
}
