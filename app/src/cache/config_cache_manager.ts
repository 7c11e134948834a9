import { CacheManager } from '#app/cache/cache_manager.ts'

/** Texts as they are, such as lists from the server. An empty one counts as none. */
export const configCacheManager = new CacheManager({
  type: 'config',
  write: (text) => text,
  read: (text) => text || null,
})
