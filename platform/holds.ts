/**
 * Shared locks by name, across all pages of the app, in whichever browser they are open. Clean-ups
 * skip what is locked.
 */

import { LinkBrokenError } from '#platform/host_link.ts'
import { hostService, serviceContract } from '#platform/host_service.ts'
import { Locks, type PageLocks } from '#platform/locks.ts'
import { MissingPluginException } from '#platform/method_channel.ts'

export const holdsChannel = serviceContract<PageLocks>('plumo.host/holds')

const service = hostService(holdsChannel)
/** For hosts that have a single page, and no such service. */
const ownLocks = new Locks().ofPage()
let lastId = 0

/**
 * Takes a shared lock, after waiting for a running clean-up. Returns the function that releases it.
 */
export async function hold(name: string): Promise<() => Promise<void>> {
  const id = ++lastId
  const letGo = () => release(id)
  try {
    await ask((locks) => locks.hold(id, name))
  } catch (error) {
    await letGo()
    throw error
  }
  return letGo
}

/** Runs the work under an exclusive lock, or not at all while the name is locked. */
export async function unlessHeld(name: string, work: () => Promise<void>): Promise<void> {
  const id = ++lastId
  try {
    if (await ask((locks) => locks.claim(id, name))) await work()
  } finally {
    await release(id)
  }
}

/** Tries again if the answer was lost, since others may be waiting. */
const release = (id: number): Promise<void> =>
  ask((locks) => locks.release(id))
    .catch((error) => {
      if (!(error instanceof LinkBrokenError)) throw error
      return service.release(id)
    })
    .catch(console.error)

const ask = <Result>(call: (locks: PageLocks) => Promise<Result>): Promise<Result> =>
  call(service).catch((error) => {
    if (error instanceof MissingPluginException) return call(ownLocks)
    throw error
  })
