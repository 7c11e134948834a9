/** Reads and changes the app's databases for the browser. */

import type { DbFile } from '#packages/q_debug_tools/contract.ts'
import * as DbViewController from '#packages/q_debug_tools/src/dbview/db_view_controller.ts'
import {
  AbsAppHandler,
  error,
  jsonBody,
  messageOf,
  notFound,
  ok,
} from '#packages/q_debug_tools/src/webserver/abs_app_handler.ts'
import type { SqlValue } from '#platform/database.ts'
import { mapOf, text, texts } from '#toolkit/json_reader.ts'

export class DbViewHandler extends AbsAppHandler {
  /**
   * Kept per handler, and so for the whole run of the server.
   */
  private isScanning = false

  constructor() {
    super('/api/dbview/')
    const { router } = this
    router.post('/scan', () => this.scan())
    router.get('/list', () => ok(fileList()))
    router.get('/db/:id{[0-9]+}/info', async ({ req }) => {
      const id = req.param('id')
      // Does without withFile(), since an unknown file still gets its id back here, with null for
      // the tables.
      const file = DbViewController.findDbFile(id)
      return ok({ id: Number(id), tables: file ? await DbViewController.getTables(file) : null })
    })
    router.post('/db/:id{[0-9]+}/execute', async ({ req }) => {
      const sql = text(await jsonBody(req.raw), 'sql') ?? ''
      // A rejection becomes a reply with its message here, whereas the routes for tables let it
      // reach the caller of answer().
      return withFile(req.param('id'), (file) =>
        DbViewController.executeSql(file, sql).then(ok, (failure) => error(messageOf(failure))),
      )
    })
    router.get('/db/:id{[0-9]+}/table/:table{.+}/info', ({ req }) => {
      const { id, table } = req.param()
      return withFile(id, async (file) => {
        const { columns, count } = await DbViewController.getTableInfo(file, table)
        // `dbId` stays the text from the route, unlike the `id` in the reply about a database,
        // which is a number.
        return ok({ name: table, dbId: id, columns, count })
      })
    })
    router.get('/db/:id{[0-9]+}/table/:table{.+}/data', ({ req }) => {
      const { id, table } = req.param()
      // Both numbers are read before the file is looked up, so a malformed one rejects even if the
      // id is unknown. Without them the page gets the first 100 rows.
      const offset = integer(req.query('offset'), 0)
      const limit = integer(req.query('limit'), 100)
      return withFile(id, async (file) =>
        ok(await DbViewController.getTableData(file, table, offset, limit)),
      )
    })
    router.post('/db/:id{[0-9]+}/table/:table{.+}/delete', async ({ req }) => {
      const { id, table } = req.param()
      const body = await jsonBody(req.raw)
      const pk = text(body, 'pk') ?? ''
      // A body without `keys` names no row to delete.
      const keys = texts(body, 'keys') ?? []
      return withFile(id, async (file) =>
        ok(await DbViewController.deleteTableData(file, table, pk, keys)),
      )
    })
    router.post('/db/:id{[0-9]+}/table/:table{.+}/update', async ({ req }) => {
      const { id, table } = req.param()
      const body = await jsonBody(req.raw)
      const key = { pk: text(body, 'pk') ?? '', pkValue: text(body, 'pkValue') ?? '' }
      // All values are converted before the database is touched, so one unsuitable value rejects
      // the whole update.
      const newValues = new Map(
        Object.entries(mapOf(body.newValues)).map(([name, value]) => [name, sqlValue(value)]),
      )
      return withFile(id, async (file) =>
        ok(await DbViewController.updateTableData(file, table, key, newValues)),
      )
    })
    router.all('*', () => notFound())
  }

  private async scan(): Promise<Response> {
    if (this.isScanning) return error('still scaning') // misspelt, as the page knows it
    // Set before the first await, so that no other request can get in between the check and this
    // line.
    this.isScanning = true
    try {
      await DbViewController.scanDbFile()
      return ok(fileList())
    } catch (failure) {
      return error(messageOf(failure))
    } finally {
      // Reset after a failure too, or each later scan would be refused until the server starts
      // again.
      this.isScanning = false
    }
  }
}

/**
 * JSON objects have texts as keys, so the file with id 3 is found under "3".
 */
const fileList = () =>
  Object.fromEntries(DbViewController.listDbFiles().map((file) => [String(file.id), file]))

/** The reply has no data if no scan has found the file. */
async function withFile(
  id: string,
  answer: (file: DbFile) => Promise<Response>,
): Promise<Response> {
  const file = DbViewController.findDbFile(id)
  // The status is 200 in both cases, so the page can tell an unknown file only by the null in
  // `data`.
  return file ? answer(file) : ok()
}

/**
 * Fifteen digits stay below 2 ** 53, so the conversion is exact. "-5" passes, while "1.5" and
 * "1e3" throw. A missing or blank value gives the default.
 */
function integer(given: string | undefined, otherwise: number): number {
  if (!given) return otherwise
  if (/^-?\d{1,15}$/.test(given)) return Number(given)
  throw new TypeError(`"${given}" is no integer`)
}

/**
 * SQLite has no type for booleans, so true is stored as 1 and false as 0. A bigint is passed on as
 * it is, which keeps all digits of large integers. Lists and objects throw.
 */
function sqlValue(value: unknown): SqlValue {
  if (typeof value === 'boolean') return value ? 1 : 0
  if (value === null || ['string', 'number', 'bigint'].includes(typeof value)) {
    return value as SqlValue
  }
  throw new TypeError('a column takes a text, a number or null')
}
