/** An LRU cache of replies in memory, limited by their number. */

import type { QCacheModel } from '#packages/plumo_network/q_cache_model.ts'

const mostCopies = 100

export class QMemoryCache {
  /** In LRU order: the one used last is at the end. */
  private readonly copies = new Map<string, QCacheModel>()

  get(key: string): QCacheModel | undefined {
    const copy = this.copies.get(key)
    if (!copy) return undefined
    this.copies.delete(key)
    if (copy.expiredTime < Date.now()) return undefined
    this.copies.set(key, copy)
    return copy
  }

  set(key: string, copy: QCacheModel): void {
    this.copies.delete(key)
    this.copies.set(key, copy)
    const [oldest] = this.copies.keys()
    if (this.copies.size > mostCopies && oldest !== undefined) this.copies.delete(oldest)
  }

  clear(): void {
    this.copies.clear()
  }
}
