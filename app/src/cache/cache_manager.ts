/**
 * A persistent cache with expiry. Values may name files or videos, and are dropped when those have
 * changed.
 */

import * as CacheRecordProvider from '#app/cache/cache_record_provider.ts'

/** A type of cache. Each type has keys of its own. */
interface CacheKind {
  readonly type: string
  /** The text that is stored for a value. */
  write(value: string): string | Promise<string>
  /** The value, or null where it no longer holds. */
  read(stored: string): string | null | Promise<string | null>
  /** Deletes the file that a dropped value names. */
  clear?(stored: string): Promise<void>
}

/** The longest time to live of a value, in seconds. */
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
    // A longer time left means that the clock was set back: the value counts as expired.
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
