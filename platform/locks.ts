/** Locks by name, which pages share: many may use the same files, but a clean-up needs them alone. */

/** The locks of one page, which chooses their ids. */
export interface PageLocks {
  /** Takes a shared lock. Resolves when no clean-up of that name is running any more. */
  hold(id: number, name: string): Promise<void>
  /** Takes an exclusive lock for a clean-up. Resolves with false if the name is locked already. */
  claim(id: number, name: string): Promise<boolean>
  release(id: number): Promise<void>
}

interface Lock {
  readonly name: string
  readonly isExclusive: boolean
  readonly released: Promise<void>
  release(): void
}

export class Locks {
  private readonly taken = new Set<Lock>()

  /** A page loses its locks when it has gone. */
  ofPage(pageGone?: AbortSignal): PageLocks {
    const own = new Map<number, Lock>()
    pageGone?.addEventListener('abort', () => {
      for (const lock of own.values()) lock.release()
    })
    return {
      hold: async (id, name) => {
        const cleanUps = this.on(name).filter(({ isExclusive }) => isExclusive)
        // Taken at once, so that no other clean-up starts.
        own.set(id, this.take(name, false))
        await Promise.all(cleanUps.map(({ released }) => released))
      },
      claim: async (id, name) => {
        if (this.on(name).length > 0) return false
        own.set(id, this.take(name, true))
        return true
      },
      release: async (id) => {
        own.get(id)?.release()
        own.delete(id)
      },
    }
  }

  private on(name: string): Lock[] {
    return [...this.taken].filter((lock) => lock.name === name)
  }

  private take(name: string, isExclusive: boolean): Lock {
    let end = () => {}
    const released = new Promise<void>((resolve) => {
      end = resolve
    })
    const release = () => {
      this.taken.delete(lock)
      end()
    }
    const lock = { name, isExclusive, released, release }
    this.taken.add(lock)
    return lock
  }
}
