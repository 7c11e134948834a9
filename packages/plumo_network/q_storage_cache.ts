/** Copies of replies that outlive the app, in a database of their own. */

import type { QCacheModel } from '#packages/plumo_network/q_cache_model.ts'
import { appDatabase } from '#platform/database.ts'

const openDatabase = appDatabase('plumo_net_cache.db', [
  `CREATE TABLE IF NOT EXISTS cache_net
    (key TEXT PRIMARY KEY, expired_time INTEGER, data BLOB, status_code INTEGER, headers BLOB)`,
])

const longestAge = 7 * 24 * 60 * 60_000

/**
 * A copy that expires later than any new one was stored before the clock was set back. Its age is
 * unknown, so it counts as expired.
 */
const isFresh = 'expired_time BETWEEN ? AND ?'
const freshTimes = () => [Date.now(), Date.now() + longestAge]

interface Row {
  readonly data: Uint8Array
  readonly status_code: number | bigint
  readonly headers: Uint8Array
}

export class QStorageCache {
  async get(key: string): Promise<QCacheModel | undefined> {
    const database = await openDatabase()
    const [row] = await database.query<Row>(
      `SELECT * FROM cache_net WHERE key = ? AND ${isFresh}`,
      [key, ...freshTimes()],
    )
    return (
      row && {
        data: row.data,
        statusCode: Number(row.status_code),
        headers: JSON.parse(new TextDecoder().decode(row.headers)),
      }
    )
  }

  async set(key: string, { data, statusCode, headers }: QCacheModel): Promise<void> {
    const database = await openDatabase()
    await database.transaction([
      { sql: `DELETE FROM cache_net WHERE NOT (${isFresh})`, values: freshTimes() },
      {
        sql: 'REPLACE INTO cache_net (key, expired_time, data, status_code, headers) VALUES (?, ?, ?, ?, ?)',
        values: [
          key,
          Date.now() + longestAge,
          data,
          statusCode,
          new TextEncoder().encode(JSON.stringify(headers)),
        ],
      },
    ])
  }

  async clear(): Promise<void> {
    const database = await openDatabase()
    await database.run('DELETE FROM cache_net')
  }
}
