/** The locks of all pages: two browsers share nothing but this process. */

import type { DeviceService } from '#host/device/device_context.ts'
import { type HoldsService, holdsChannel } from '#platform/holds.ts'
import { serveHostService } from '#platform/host_service.ts'

interface Lock {
  /** The phone whose files are locked. */
  readonly folder: string
  readonly name: string
  readonly isExclusive: boolean
  readonly released: Promise<void>
  release(): void
}

const locks = new Set<Lock>()

export const serveHolds: DeviceService = ({ roots: { folder }, pageGone }, link) => {
  const ofPage = new Map<number, Lock>()

  const locksOn = (name: string) =>
    [...locks].filter((lock) => lock.folder === folder && lock.name === name)

  const take = (id: number, name: string, isExclusive: boolean) => {
    let end = () => {}
    const released = new Promise<void>((resolve) => {
      end = resolve
    })
    const release = () => {
      locks.delete(lock)
      end()
    }
    const lock = { folder, name, isExclusive, released, release }
    locks.add(lock)
    ofPage.set(id, lock)
  }

  const service: HoldsService = {
    async hold(id, name) {
      const cleanUps = locksOn(name).filter(({ isExclusive }) => isExclusive)
      // Taken at once, so that no other clean-up starts.
      take(id, name, false)
      await Promise.all(cleanUps.map(({ released }) => released))
    },
    async claim(id, name) {
      if (locksOn(name).length > 0) return false
      take(id, name, true)
      return true
    },
    async release(id) {
      ofPage.get(id)?.release()
      ofPage.delete(id)
    },
  }
  serveHostService(holdsChannel, link, service)
  pageGone.addEventListener('abort', () => {
    for (const lock of ofPage.values()) lock.release()
  })
}
