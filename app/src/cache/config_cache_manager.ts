import { CacheManager } from '#app/cache/cache_manager.ts'

/** A cache of plain texts, such as lists from the server. An empty text counts as missing. */
export const configCacheManager = new CacheManager({
  type: 'config',
  write: (text) => text,
  read: (text) => text || null,
})
