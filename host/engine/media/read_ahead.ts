/** Lets whoever makes a row of things go on while somebody works with the first of them. */

/**
 * Gives the same items, of which up to `count` are made ahead: each must stay valid when the next one
 * is made. `discard` frees those that nobody takes any more.
 */
export async function* readAhead<Item>(
  items: AsyncGenerator<Item, void>,
  count: number,
  discard: (item: Item) => void,
): AsyncGenerator<Item, void> {
  // A generator makes what it is asked for one after the other.
  const asked: Promise<IteratorResult<Item, void>>[] = []
  try {
    for (;;) {
      while (asked.length <= count) {
        const next = items.next()
        next.catch(() => {}) // told when its turn comes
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
