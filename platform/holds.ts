/**
 * Shared locks by name, across all pages of the app, in whichever browser they are open. Clean-ups
 * skip what is locked.
 */

import { LinkBrokenError } from '#platform/host_link.ts'
import { hostService, serviceContract } from '#platform/host_service.ts'
import { MissingPluginException } from '#platform/method_channel.ts'

/** The page chooses the ids of its locks. A page that has gone loses them. */
export interface HoldsService {
  /** Takes a shared lock. Resolves when no clean-up of that name is running any more. */
  hold(id: number, name: string): Promise<void>
  /** Takes an exclusive lock for a clean-up. Resolves with false if the name is locked already. */
  claim(id: number, name: string): Promise<boolean>
  release(id: number): Promise<void>
}

export const holdsChannel = serviceContract<HoldsService>('plumo.host/holds')

const service = hostService(holdsChannel)
let lastId = 0

/** For hosts that have a single page, and no such service. */
const heldHere = new Map<number, string>()

/**
 * Takes a shared lock, after waiting for a running clean-up. Returns the function that releases it.
 */
export async function hold(name: string): Promise<() => Promise<void>> {
  const id = ++lastId
  heldHere.set(id, name)
  const letGo = () => {
    heldHere.delete(id)
    return release(id)
  }
  try {
    await whereServed(service.hold(id, name))
  } catch (error) {
    await letGo()
    throw error
  }
  return letGo
}

/** Runs the work under an exclusive lock, or not at all while the name is locked. */
export async function unlessHeld(name: string, work: () => Promise<void>): Promise<void> {
  if ([...heldHere.values()].includes(name)) return
  const id = ++lastId
  try {
    if ((await whereServed(service.claim(id, name))) !== false) await work()
  } finally {
    await release(id)
  }
}

/** Tries again if the answer was lost, since others may be waiting. */
const release = (id: number): Promise<void> =>
  whereServed(service.release(id))
    .catch((error) => {
      if (!(error instanceof LinkBrokenError)) throw error
      return service.release(id)
    })
    .catch(console.error)

/** Undefined where the host has no such service. */
const whereServed = <Result>(answer: Promise<Result>): Promise<Result | undefined> =>
  answer.catch((error) => {
    if (error instanceof MissingPluginException) return undefined
    throw error
  })
