/**
 * What is in use, by name, in this window or in another one of the app: whoever clears up leaves it
 * alone.
 */

const heldHere = new Set<{ readonly name: string }>()

/** Without them, as on pages that are not secure, there is one window alone. */
const locks = () => globalThis.navigator?.locks as LockManager | undefined

/** Holds it from now on. Returns the function that lets go; others may hold it at the same time. */
export function hold(name: string): () => Promise<void> {
  const held = { name }
  heldHere.add(held)
  let release = () => {}
  const released = new Promise<void>((resolve) => {
    release = resolve
  })
  const lock = locks()
    ?.request(name, { mode: 'shared' }, () => released)
    .catch(console.error)
  return async () => {
    heldHere.delete(held)
    release()
    await lock
  }
}

/** Does nothing where it is held. */
export async function unlessHeld(name: string, work: () => Promise<void>): Promise<void> {
  if ([...heldHere].some((held) => held.name === name)) return
  const manager = locks()
  if (!manager) return work()
  await manager.request(name, { ifAvailable: true }, async (lock) => {
    if (lock) await work()
  })
}
