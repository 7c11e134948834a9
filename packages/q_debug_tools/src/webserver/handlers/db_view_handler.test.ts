/*
 * Calls DbViewHandler directly, without a server, on a database that the setup creates and fills
 * with twelve rows. The setup also scans for files and leaves the route of the table in `table`,
 * from which the tests build their calls. The tests share the rows and change them, so their order
 * matters: the first one counts all twelve before the second deletes two and the third adds one.
 */
import { beforeAll, expect, test } from 'vitest'
import { startDevice } from '#host/testing/start_device.ts'
import { DbViewHandler } from '#packages/q_debug_tools/src/webserver/handlers/db_view_handler.ts'
import { Database } from '#platform/database.ts'
import { directories, files } from '#platform/files.ts'

startDevice()
const handler = new DbViewHandler()
const path = `${directories.databases}/deep/notes.DB`

/**
 * A string is sent as it stands, so that a test can write JSON that JSON.stringify cannot produce.
 * A request that no route answers fails in JSON.parse.
 */
async function call(route: string, body?: string | object) {
  const response = await handler.answer(
    new Request(`http://debug/api/dbview${route}`, {
      method: body === undefined ? 'GET' : 'POST',
      body: body === undefined || typeof body === 'string' ? (body ?? null) : JSON.stringify(body),
    }),
  )
  return JSON.parse((await response?.text()) ?? '')
}

let database: Database
let table = ''

beforeAll(async () => {
  // The name contains `.db` but belongs to a journal, which the scan must leave out.
  await files.writeText(`${directories.support}/cache.db-journal`, '')
  database = await Database.open(path, {
    version: 1,
    create: ['CREATE TABLE "a/b" (id INTEGER PRIMARY KEY, text TEXT NOT NULL, data BLOB)'],
  })
  // Only index 0 is falsy, so row 1 gets the bytes 1 and 2 and the others get null.
  const rows = Array.from({ length: 12 }, (_, index) => ({
    sql: 'INSERT INTO "a/b" (text, data) VALUES (?, ?)',
    values: [`row ${index + 1}`, index ? null : new Uint8Array([1, 2])],
  }))
  await database.transaction(rows)
  // Nothing is listed before the first scan, as listing does not search by itself.
  expect((await call('/list')).data).toEqual({})
  const { data } = await call('/scan', '')
  const found = Object.values(data) as { id: number; alias: string; path: string }[]
  const file = found.find(({ alias }) => alias === 'notes.DB')
  expect(file?.path).toBe(path)
  expect(found.map(({ alias }) => alias)).not.toContain('cache.db-journal')
  // The slash in the name is sent as %2F, and the replies must show that it was decoded again.
  table = `/db/${file?.id}/table/${encodeURIComponent('a/b')}`
})

const idOf = () => table.split('/')[2]

test('shows the columns and the rows of a table', async () => {
  expect((await call(`/db/${idOf()}/info`)).data.tables).toEqual(['a/b'])
  const { data } = await call(`${table}/info`)
  expect(data).toMatchObject({ name: 'a/b', dbId: idOf(), count: 12 })
  expect(data.columns[1]).toEqual({ cid: 1, name: 'text', type: 'TEXT', notnull: 1, pk: 0 })
  expect((await call(`${table}/data?limit=1`)).data).toEqual([
    { id: 1, text: 'row 1', data: [1, 2] },
  ])
  // Offset 10 skips the ids 1 to 10. A limit without a value counts as not given and becomes 100,
  // so 11 and 12 are left.
  const page = await call(`${table}/data?offset=10&limit=`)
  expect(page.data.map(({ id }: { id: number }) => id)).toEqual([11, 12])
  // The base class throws errors on, so the call rejects and there is no reply with a status.
  await expect(call(`${table}/data?limit=many`)).rejects.toThrow('"many" is no integer')
  // An unknown id still gets a reply, while an id that is not made of digits matches no route but
  // the last.
  expect((await call('/db/99/info')).data).toEqual({ id: 99, tables: null })
  expect((await call('/db/x/info')).code).toBe(404)
})

test('changes rows by their key, without SQL injection by names or values', async () => {
  // Above 2 ** 53, where a number can no longer hold each integer. The body is written by hand
  // because JSON.stringify throws on a bigint.
  const big = 2n ** 60n
  const body = `{"pk":"id","pkValue":"2","newValues":{"text":${big},"data":null}}`
  expect((await call(`${table}/update`, body)).data.sqlResult[0].message).toMatch(
    /^Affected rows: 1, /,
  )
  expect(await database.query('SELECT text FROM "a/b" WHERE id = 2')).toEqual([
    { text: String(big) },
  ])

  // Put into the SQL unchecked, this name would close the quotes and make the condition true for
  // every row.
  const names = { pk: 'id" OR 1=1 --', keys: ['1'] }
  await expect(call(`${table}/delete`, names)).rejects.toThrow('has no column')
  // Only 3 and 4 are keys of rows. The last key must be compared as a value, not run as SQL, so
  // two rows go.
  const { data } = await call(`${table}/delete`, { pk: 'id', keys: ['3', '4', '99', '1 OR 1=1'] })
  expect(data.sqlResult[0].message).toMatch(/^Affected rows: 2, /)
})

test('the console runs each statement, and cannot break the connection of the app', async () => {
  // The first statement fails without stopping the rest, and the semicolon inside 'x;y' must not
  // split the second.
  const sql = `select missing; insert into "a/b" (text) values ('x;y'); SELECT text FROM "a/b" WHERE text = 'x;y'; ATTACH 'x' AS y`
  const { data } = await call(`/db/${idOf()}/execute`, { sql })
  const messages = data.sqlResult.map(
    ({ message }: { message: string }) => message.split(', Time')[0],
  )
  expect(messages).toEqual([
    'no such column: missing',
    'Affected rows: 1',
    'OK',
    '"ATTACH" is not for the app to use',
  ])
  expect(data.dataResult).toEqual([[{ text: 'x;y' }]])
  expect(await database.query('SELECT count(*) AS n FROM "a/b" WHERE text = ?', ['x;y'])).toEqual([
    { n: 1 },
  ])
})
