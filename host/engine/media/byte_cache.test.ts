/*
 * Overfills a cache of 100 bytes and looks at which keys are left.
 */
import { expect, test } from 'vitest'
import { ByteCache } from '#host/engine/media/byte_cache.ts'

test('the least recently used entries are evicted, by size', () => {
  const cache = new ByteCache(100)
  cache.set('a', new Uint8Array(40))
  cache.set('b', new Uint8Array(40))
  cache.get('a')
  cache.set('c', new Uint8Array(30))
  // 40 + 50 fit; were the replaced 30 still counted, 'a' would go too.
  cache.set('c', new Uint8Array(50)) // in place of the other
  const kept = ['a', 'b', 'c'].filter((key) => cache.get(key))
  expect(kept).toEqual(['a', 'c'])
})
