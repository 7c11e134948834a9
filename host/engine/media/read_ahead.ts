/**
 * Prefetching for generators: the next items are produced while the caller works with the first
 * ones.
 */

/**
 * Gives the same items, of which up to `count` are buffered: each must stay valid when the next one
 * is produced. `discard` frees those that are never consumed.
 */
export async function* readAhead<Item>(
  items: AsyncGenerator<Item, void>,
  count: number,
  discard: (item: Item) => void,
): AsyncGenerator<Item, void> {
  // An async generator queues its `next()` calls and runs them one after the other.
  const asked: Promise<IteratorResult<Item, void>>[] = []
  try {
    for (;;) {
      while (asked.length <= count) {
        const next = items.next()
        next.catch(() => {}) // handled when its turn comes
        asked.push(next)
      }
      const next = await asked.shift()
      if (!next || next.done) return
      yield next.value
    }
  } finally {
    items.return().catch(() => {})
    for (const next of asked) {
      next.then(({ done, value }) => done || discard(value)).catch(() => {})
    }
  }
}
