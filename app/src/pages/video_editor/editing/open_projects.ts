/**
 * Which projects are open, in this window or in another one that shares the phone: their files are
 * in use, also those that no draft names yet.
 */

const openHere = new Set<{ readonly projectId: bigint }>()

const lockOf = (projectId: bigint) => `video project ${projectId}`

/** Without them, as on pages that are not secure, there is one window alone. */
const locks = () => globalThis.navigator?.locks as LockManager | undefined

/** Called before the project has files. Returns the function that closes it. */
export function holdProject(projectId: bigint): () => Promise<void> {
  const hold = { projectId }
  openHere.add(hold)
  let release = () => {}
  const released = new Promise<void>((resolve) => {
    release = resolve
  })
  const lock = locks()
    ?.request(lockOf(projectId), { mode: 'shared' }, () => released)
    .catch(console.error)
  return async () => {
    openHere.delete(hold)
    release()
    await lock
  }
}

/** Does nothing where the project is open: whoever closes it last clears up. */
export async function unlessOpen(projectId: bigint, work: () => Promise<void>): Promise<void> {
  if ([...openHere].some((hold) => hold.projectId === projectId)) return
  const manager = locks()
  if (!manager) return work()
  await manager.request(lockOf(projectId), { ifAvailable: true }, async (lock) => {
    if (lock) await work()
  })
}
