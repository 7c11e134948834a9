/*
 * Checks the app's database on a started device, from single values to damaged files and
 * statements without end. The tests share the device and keep apart by the paths of their files.
 * Two ways lead to a file: a Database, which rejects when a statement fails, and runSqlApart,
 * which runs statements in another process and reports an error or null for each.
 */
import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { startDevice } from '#host/testing/start_device.ts'
import { Database, damagedCopyOf, runSqlApart } from '#platform/database.ts'
import { files } from '#platform/files.ts'

const device = startDevice()

/**
 * The column types matter below: TEXT turns a stored 5 into '5', and INTEGER PRIMARY KEY makes the
 * id the rowid. Opening with these options creates a missing file; opening without them does not.
 */
const options = {
  version: 1,
  create: ['CREATE TABLE draft(id INTEGER PRIMARY KEY, type INTEGER, data TEXT, picture BLOB)'],
}

test('values of every kind come back as they were, large integers and bytes too', async () => {
  const database = await Database.open('/databases/values.db', options)
  // This is 2 ** 53 + 1, the first whole number that a JavaScript number cannot hold. An id that
  // passed through one on its way would come back changed.
  const id = 9_007_199_254_740_993n
  const data = `it's "quoted"; DROP TABLE draft;\n草稿`
  const picture = Uint8Array.of(0, 255, 128, 0)
  const outcome = await database.run('INSERT INTO draft VALUES(?, ?, ?, ?)', [id, 2, data, picture])
  expect(outcome).toEqual({ changes: 1, lastInsertId: id })
  await database.run('INSERT INTO draft VALUES(?, ?, ?, ?)', [7, null, 5, null])

  const [small, large] = await database.query('SELECT * FROM draft ORDER BY id')
  // A small id comes back as a number and the large one as a bigint; toEqual tells 7 from 7n.
  expect(small).toEqual({ id: 7, type: null, data: '5', picture: null })
  expect(large).toEqual({ id, type: 2, data, picture })
  // 5 must reach SQLite as an integer, where 5 / 2 is 2. Bound as a real, it would give 2.5.
  expect(await database.query('SELECT ? / 2 AS whole, ? / 2 AS real', [5, 5.5])).toEqual([
    { whole: 2, real: 2.75 },
  ])
})

test('a file is created once, whoever opens it and however often', async () => {
  // Both calls are under way at once. If each ran the creation, the second CREATE TABLE would fail
  // and reject the whole.
  const opened = await Promise.all([
    Database.open('/databases/new/once.db', options),
    Database.open('/databases/new/once.db', options),
  ])
  await opened[0].run('INSERT INTO draft(id) VALUES(1)')
  await device.restart()
  const again = await Database.open('/databases/new/once.db', options)
  expect(await again.query('SELECT id FROM draft')).toEqual([{ id: 1 }])
})

test('a creation that fails leaves nothing, and the next one starts afresh', async () => {
  // The first statement succeeds and the second fails on the same table name, so there is
  // something to take back before the next opening.
  const broken = { version: 1, create: [...options.create, 'CREATE TABLE draft(id)'] }
  await expect(Database.open('/databases/retry.db', broken)).rejects.toThrow('already exists')
  const database = await Database.open('/databases/retry.db', options)
  expect(await database.query('SELECT * FROM draft')).toEqual([])
})

test('of several statements all are carried out, or none', async () => {
  const database = await Database.open('/databases/transaction.db', options)
  const insert = { sql: 'INSERT INTO draft(id) VALUES(?)', values: [1] }
  // The second insert repeats id 1. The first must be undone with it, or the table would not be
  // empty and the same insert would fail again below.
  await expect(database.transaction([insert, insert])).rejects.toThrow('UNIQUE constraint failed')
  expect(await database.query('SELECT * FROM draft')).toEqual([])
  const outcomes = await database.transaction([insert, { sql: 'DELETE FROM draft' }])
  expect(outcomes.map(({ changes }) => changes)).toEqual([1, 1])
})

test('closing a file, or restarting the device, closes it for no other page', async () => {
  const app = await Database.open('/databases/shared.db', options)
  const viewer = await Database.open('/databases/shared.db')
  await viewer.close()
  await app.run('INSERT INTO draft(id) VALUES(1)')
  // The app's handle is used again after this without being opened anew.
  await device.restart()
  expect(await app.query('SELECT id FROM draft')).toEqual([{ id: 1 }])
})

// The first 200 bytes hold SQLite's file header and the beginning of the table list, but no rows,
// so all 100 must survive. With the usual page of 4096 bytes, the last case destroys exactly the
// 21st page. A text here takes 1200 bytes, so a page holds about three rows, and 90 leaves ample
// room for that loss.
test.each([
  ['in its head', 0, 200, true],
  ['in its head, while the app is closed', 0, 200, false],
  ['in the middle of its rows', 4096 * 20, 4096, false],
])(
  'a file that is damaged %s is begun anew, with what can be read of it',
  async (_, at, length, isOpen) => {
    const path = `/databases/damaged-${at}-${isOpen}.db`
    const ids = Array.from({ length: 100 }, (_, id) => id)
    const database = await Database.open(path, options)
    await database.transaction(
      ids.map((id) => ({
        sql: 'INSERT INTO draft VALUES(?, 0, ?, ?)',
        values: [id, '草稿'.repeat(200), null],
      })),
    )
    if (!isOpen) await database.close()
    await files.writeAt(path, at, new Uint8Array(length).fill(7))
    const damaged = await files.read(path)

    // A closed file meets its damage when it is opened, an open one only in the query that
    // follows.
    if (!isOpen) await Database.open(path, options)
    const rows = await database.query<{ id: number; data: string }>('SELECT * FROM draft')
    expect(rows.length).toBeGreaterThanOrEqual(at === 0 ? 100 : 90)
    expect(rows.every(({ data }) => data === '草稿'.repeat(200))).toBe(true)
    // What was laid aside must equal the damaged file byte for byte, and the `.part` file that
    // rescueRows writes for a second attempt must be gone.
    expect(await files.read(damagedCopyOf(path))).toEqual(damaged)
    expect(await files.list('/databases')).not.toContainEqual(expect.stringMatching(/part$/))
    await database.run('INSERT INTO draft(id) VALUES(1000)')
  },
)

test('a tester may delete or replace a file that the app has open', async () => {
  const [path, other] = ['/databases/tested.db', '/databases/other.db']
  const database = await Database.open(path, options)
  await database.run('INSERT INTO draft(id) VALUES(1)')
  // The copy holds row 1 only. After the removal the same handle finds an empty table, and once
  // the copy has taken the path it must show row 1, not the row 2 written in between.
  await files.copy(path, other)
  await files.remove(path)
  expect(await database.query('SELECT id FROM draft')).toEqual([])
  await database.run('INSERT INTO draft(id) VALUES(2)')
  await files.rename(other, path)
  expect(await database.query('SELECT id FROM draft')).toEqual([{ id: 1 }])
})

test('so may a whole folder, while the app goes on', async () => {
  const folder = '/databases/tested'
  const databases = await Promise.all(
    ['one', 'two'].map((name) => Database.open(`${folder}/${name}.db`, options)),
  )
  const insert = () =>
    Promise.all(databases.map((database) => database.run('INSERT INTO draft(id) VALUES(NULL)')))
  await insert()
  await files.rename(folder, '/databases/renamed')
  // The removal runs among the inserts, in no fixed order. None of them may reject, whichever
  // comes first.
  await Promise.all([insert(), files.remove(folder), insert()])
  await files.remove(folder)
  // The folder has just been removed, so this insert lands in new files. NULL takes the next free
  // id: 1 proves an empty table, whereas rows left from before would show beside it.
  await insert()
  for (const database of databases) {
    expect(await database.query('SELECT id FROM draft')).toEqual([{ id: 1 }])
  }
})

test('a file that is not there, is no database or lies elsewhere cannot be opened', async () => {
  await files.writeText('/documents/text.db', 'this is some text, not a database. '.repeat(40))
  await expect(Database.open('/databases/missing.db')).rejects.toThrow()
  // Opening reads too little to notice that this is text; the first query does.
  const text = await Database.open('/documents/text.db')
  await expect(text.query('SELECT 1 FROM draft')).rejects.toThrow('not a database')
  await expect(Database.open('/documents/../../x.db', options)).rejects.toThrow('no path')
  expect(await files.exists('/databases/missing.db')).toBe(false)
})

// ATTACH and VACUUM INTO name a file of their own. The variants put a semicolon, comments or small
// letters before or into the keywords, so looking at how the text begins is not enough.
test.each([
  'ATTACH DATABASE ? AS other',
  ' ;-- a comment\n/* and\nanother */ attach ? AS other',
  'VACUUM main INTO ?',
  'VACUUM/**/INTO ?',
])('"%s" reaches no file outside', async (sql) => {
  const database = await Database.open('/databases/inside.db', options)
  const outside = join(device.dataFolder, 'outside.db')
  await expect(database.run(sql, [outside])).rejects.toMatchObject({ code: 'forbidden' })
  await expect(database.query(sql, [outside])).rejects.toMatchObject({ code: 'forbidden' })
  expect(existsSync(outside)).toBe(false)
})

test('a transaction cannot be left open, and a file can be compacted', async () => {
  const database = await Database.open('/databases/console.db', options)
  await expect(database.run('BEGIN')).rejects.toMatchObject({ code: 'forbidden' })
  // Without INTO, VACUUM stays within its own file and is allowed.
  await database.run('VACUUM')
})

/**
 * The recursion has no LIMIT and count(*) gives its row only at the end, so this runs until
 * something stops it.
 */
const endless =
  'WITH RECURSIVE n(x) AS (SELECT 1 UNION ALL SELECT x + 1 FROM n) SELECT count(*) FROM draft, n'

test('a statement without end is broken off; those before it count, those behind it wait', async () => {
  const path = '/databases/endless.db'
  const database = await Database.open(path, options)
  // Starts the process, which may take longer than the limit below.
  await runSqlApart(path, [{ sql: 'SELECT 1' }])
  const insert = { sql: 'INSERT INTO draft(id) VALUES(?)' }
  // No transaction surrounds these, so the first insert stays when the second statement is
  // stopped, and the third is not begun.
  const statements = [{ ...insert, values: [1] }, { sql: endless }, { ...insert, values: [2] }]
  const results = await runSqlApart(path, statements, 1_500)
  expect(results.map(({ error }) => error)).toEqual([
    null,
    'stopped: it took longer than 1.5 seconds',
    'not run',
  ])
  expect(await database.query('SELECT id FROM draft')).toEqual([{ id: 1 }])
})

test('each statement tells its own time, not that of those before it', async () => {
  const path = '/databases/times.db'
  await Database.open(path, options)
  const slow =
    'WITH RECURSIVE n(x) AS (SELECT 1 UNION ALL SELECT x + 1 FROM n LIMIT 300000) SELECT count(*) FROM n'
  const results = await runSqlApart(path, [{ sql: slow }, { sql: 'SELECT 1' }], 30_000)
  // Were time counted from the start of the batch, the second would show at least as much as the
  // first. Missing times become 0 and fail the comparison too.
  const [long = 0, short = 0] = results.map(({ time }) => time ?? 0)
  expect(short).toBeLessThan(long)
})

// One column makes countless tiny rows, the other rows of five million bytes each; both must end
// in the same message.
test.each(['x', 'zeroblob(5000000)'])('rows without end are refused: %s', async (column) => {
  const path = '/databases/rows.db'
  await Database.open(path, options)
  const sql = `WITH RECURSIVE n(x) AS (SELECT 1 UNION ALL SELECT x + 1 FROM n) SELECT ${column} FROM n`
  const [result] = await runSqlApart(path, [{ sql }])
  expect(result?.error).toBe('these are too many rows to look at: set a LIMIT')
})

test('the app takes its file back from a tester who has locked it, and keeps its order', async () => {
  const path = '/databases/held.db'
  const database = await Database.open(path, options)
  await database.run('INSERT INTO draft(id) VALUES(1)')
  // BEGIN IMMEDIATE takes the write lock at once, and the endless query keeps it. No time limit is
  // given, so the app's own write has to bring this to an end.
  const held = runSqlApart(path, [{ sql: 'BEGIN IMMEDIATE' }, { sql: endless }])
  let isHeld = true
  const released = held.finally(() => {
    isHeld = false
  })
  // An update may come before the tester has the lock, so one is not enough: they go on until the
  // other process has reported its end.
  while (isHeld) {
    await database.run('UPDATE draft SET type = 1')
    // Reports of the tester's process arrive only between two turns of the event loop.
    await new Promise((resolve) => setImmediate(resolve))
  }
  expect((await released).at(-1)?.error).toBe('stopped: the app needed the file')
  // The three are sent without waiting for each other. Only if they run in the order of the calls
  // is 4 the last value.
  const writes = [2, 3, 4].map((type) => database.run('UPDATE draft SET type = ?', [type]))
  await Promise.all(writes)
  expect(await database.query('SELECT type FROM draft')).toEqual([{ type: 4 }])
})

test('changes of a transaction without an end are reported as undone', async () => {
  const path = '/databases/open.db'
  const database = await Database.open(path, options)
  const run = async (...statements: string[]) =>
    (
      await runSqlApart(
        path,
        statements.map((sql) => ({ sql })),
      )
    ).map(({ error }) => error)
  const insert = 'INSERT INTO draft(id) VALUES(NULL)'
  const returning = `${insert} RETURNING id`
  const undone = 'undone: the transaction was left open without COMMIT'
  expect(await run('BEGIN', insert, 'COMMIT')).toEqual([null, null, null])
  // The insert before BEGIN was complete by itself and counts, and SELECT 1 changed nothing, so
  // both report null. BEGIN and the two inserts after it are undone. Two rows remain: one from the
  // committed transaction above and one from the insert before BEGIN.
  const results = await run(insert, 'BEGIN', insert, returning, 'SELECT 1')
  expect(results).toEqual([null, undone, undone, undone, null])
  expect(await database.query('SELECT id FROM draft')).toHaveLength(2)
})
