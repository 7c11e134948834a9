/**
 * A persistent cache with expiry: values by key, dropped when what they name is no longer as it
 * was.
 */

import * as CacheRecordProvider from '#app/cache/cache_record_provider.ts'

/** What a cache remembers. Caches of different types never meet, even under the same key. */
interface CacheKind {
  readonly type: string
  /** The text that is stored for a value. */
  write(value: string): string | Promise<string>
  /** The value, or null where it no longer holds. */
  read(stored: string): string | null | Promise<string | null>
  /** Deletes what a value names, once it is given up. */
  clear?(stored: string): Promise<void>
}

/** No value has a longer time to live, in seconds. */
const longestAge = 30 * 24 * 60 * 60

export class CacheManager {
  constructor(private readonly kind: CacheKind) {}

  /** Replaces what was there. A value with a time to live of 0 seconds never expires. */
  async putCache(key: string, maxAgeSeconds: number, value: string): Promise<void> {
    await CacheRecordProvider.put({
      key,
      type: this.kind.type,
      expiryTime: maxAgeSeconds === 0 ? 0 : Math.trunc(Date.now() / 1000 + maxAgeSeconds),
      value: await this.kind.write(value),
    })
  }

  /** Null where there is nothing. A value that has expired or no longer holds is cleared first. */
  async getCache(key: string): Promise<string | null> {
    const record = await CacheRecordProvider.get(key, this.kind.type)
    if (!record) return null
    const { id, expiryTime, value: stored } = record
    const timeLeft = expiryTime - Date.now() / 1000
    // After the clock was set back nobody knows how old a value is: it counts as too old.
    const hasExpired = expiryTime > 0 && (timeLeft <= 0 || timeLeft > longestAge)
    const value = hasExpired ? null : await this.kind.read(stored)
    if (value === null) {
      console.debug(`clear cache, rid: ${id}, key: ${key}`)
      await this.kind.clear?.(stored)
      await CacheRecordProvider.remove(id)
    }
    return value
  }
}
