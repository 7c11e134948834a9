/** Shared locks by name, across all windows of the app. Clean-ups skip what is locked. */

const heldHere = new Set<{ readonly name: string }>()

/** The Web Locks API. Pages that are not secure lack it, and have a single window. */
const locks = () => globalThis.navigator?.locks as LockManager | undefined

/** Takes a shared lock. Returns the function that releases it. */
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

/** Runs the work under an exclusive lock, or not at all while the name is held. */
export async function unlessHeld(name: string, work: () => Promise<void>): Promise<void> {
  if ([...heldHere].some((held) => held.name === name)) return
  const manager = locks()
  if (!manager) return work()
  await manager.request(name, { ifAvailable: true }, async (lock) => {
    if (lock) await work()
  })
}
