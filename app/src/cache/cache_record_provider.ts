/** The table behind the keyed caches: at most one record for each key and kind of cache. */

import { appDatabase } from '#platform/database.ts'

interface CacheRecord {
  readonly id: number
  readonly key: string
  readonly type: string
  /** In seconds since 1970; 0 for records that never expire. */
  readonly expiryTime: number
  readonly value: string
}

const openDatabase = appDatabase('_cache.db', [
  `create table cache (
    id integer primary key autoincrement,
    key text not null,
    type text not null,
    expiry_time integer not null,
    value text not null,
    UNIQUE(id)
  )`,
])

/** Replaces the older record of the key. */
export async function put({ key, type, expiryTime, value }: Omit<CacheRecord, 'id'>) {
  const database = await openDatabase()
  await database.transaction([
    { sql: 'DELETE FROM cache WHERE key = ? AND type = ?', values: [key, type] },
    {
      sql: 'INSERT INTO cache (key, type, expiry_time, value) VALUES (?, ?, ?, ?)',
      values: [key, type, expiryTime, value],
    },
  ])
}

export async function get(key: string, type: string): Promise<CacheRecord | undefined> {
  const database = await openDatabase()
  const [record] = await database.query<CacheRecord>(
    'SELECT id, key, type, expiry_time AS expiryTime, value FROM cache WHERE key = ? AND type = ?',
    [key, type],
  )
  return record
}

export async function remove(id: number): Promise<void> {
  const database = await openDatabase()
  await database.run('DELETE FROM cache WHERE id = ?', [id])
}
