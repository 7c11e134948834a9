/** Copies of replies that outlive the app, in a database of their own. */

import type { QCacheModel } from '#packages/plumo_network/q_cache_model.ts'
import { appDatabase } from '#platform/database.ts'

const openDatabase = appDatabase('plumo_net_cache.db', [
  `CREATE TABLE IF NOT EXISTS cache_net
    (key TEXT PRIMARY KEY, expired_time INTEGER, data BLOB, status_code INTEGER, headers BLOB)`,
])

interface Row {
  readonly expired_time: number | bigint
  readonly data: Uint8Array
  readonly status_code: number | bigint
  readonly headers: Uint8Array
}

export class QStorageCache {
  async get(key: string): Promise<QCacheModel | undefined> {
    const database = await openDatabase()
    const [row] = await database.query<Row>(
      'SELECT * FROM cache_net WHERE key = ? AND expired_time >= ?',
      [key, Date.now()],
    )
    return (
      row && {
        expiredTime: Number(row.expired_time),
        data: row.data,
        statusCode: Number(row.status_code),
        headers: JSON.parse(new TextDecoder().decode(row.headers)),
      }
    )
  }

  async set(key: string, { expiredTime, data, statusCode, headers }: QCacheModel): Promise<void> {
    const database = await openDatabase()
    await database.transaction([
      { sql: 'DELETE FROM cache_net WHERE expired_time < ?', values: [Date.now()] },
      {
        sql: 'REPLACE INTO cache_net (key, expired_time, data, status_code, headers) VALUES (?, ?, ?, ?, ?)',
        values: [
          key,
          expiredTime,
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
