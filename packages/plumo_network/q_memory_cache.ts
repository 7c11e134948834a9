/** An LRU cache of replies in memory, limited by their number. */

import type { QCacheModel } from '#packages/plumo_network/q_cache_model.ts'
import { startAge } from '#toolkit/start_age.ts'

const mostCopies = 100
const longestAge = 30_000

interface Entry {
  readonly copy: QCacheModel
  readonly age: () => number
}

export class QMemoryCache {
  /** In LRU order: the one used last is at the end. */
  private readonly entries = new Map<string, Entry>()

  get(key: string): QCacheModel | undefined {
    const entry = this.entries.get(key)
    if (!entry) return undefined
    this.entries.delete(key)
    if (entry.age() > longestAge) return undefined
    this.entries.set(key, entry)
    return entry.copy
  }

  set(key: string, copy: QCacheModel): void {
    this.entries.delete(key)
    this.entries.set(key, { copy, age: startAge() })
    const [oldest] = this.entries.keys()
    if (this.entries.size > mostCopies && oldest !== undefined) this.entries.delete(oldest)
  }
}
