/**
 * A queue of jobs with limited concurrency. Jobs of one group run together, as a batch. The group
 * with the latest job comes first (LIFO), since the user has scrolled on; among groups that are
 * about as late as one another it is first in, first out.
 */

export interface Order<Request, Result> {
  readonly request: Request
  resolve(result: Result | Promise<Result>): void
}

interface Waiting<Request, Result> extends Order<Request, Result> {
  readonly signal: AbortSignal | undefined
  reject(error: unknown): void
}

interface Group<Request, Result> {
  readonly orderedAt: number
  readonly orders: readonly Waiting<Request, Result>[]
}

/** Jobs within so many milliseconds count as simultaneous, like those of a new page. */
const sameTime = 100
/**
 * Batching delay in milliseconds: jobs come one by one, so the rest of a group is about to arrive.
 */
const arrival = 4

export class OrderQueue<Request, Result> {
  /** By the names of the groups, the newest at the end. */
  private readonly waiting = new Map<string, Group<Request, Result>>()
  private busy = 0

  /** `runBatch` resolves its jobs; those that it leaves fail with what it throws. */
  constructor(
    private readonly places: number,
    private readonly carryOut: (orders: readonly Order<Request, Result>[]) => Promise<void>,
  ) {}

  /** Rejects as soon as `signal` aborts. */
  order(group: string, request: Request, signal?: AbortSignal): Promise<Result> {
    return new Promise((resolve, reject) => {
      signal?.throwIfAborted()
      signal?.addEventListener('abort', () => reject(signal.reason))
      const { orders = [] } = this.waiting.get(group) ?? {}
      const order = { request, signal, resolve, reject }
      this.waiting.delete(group)
      this.waiting.set(group, { orderedAt: performance.now(), orders: [...orders, order] })
      setTimeout(() => this.fillPlaces(), arrival)
    })
  }

  private fillPlaces(): void {
    while (this.busy < this.places) {
      const orders = this.takeGroup()?.filter(({ signal }) => !signal?.aborted)
      if (!orders) return
      if (orders.length > 0) void this.work(orders)
    }
  }

  private takeGroup(): readonly Waiting<Request, Result>[] | null {
    const groups = [...this.waiting]
    const newest = groups.at(-1)?.[1].orderedAt ?? 0
    const next = groups.find(([, { orderedAt }]) => newest - orderedAt < sameTime)
    if (!next) return null
    const [name, { orders }] = next
    this.waiting.delete(name)
    return orders
  }

  private async work(orders: readonly Waiting<Request, Result>[]): Promise<void> {
    this.busy += 1
    let reason: unknown = new Error('the order was forgotten')
    try {
      await this.carryOut(orders)
    } catch (error) {
      reason = error
    }
    for (const { reject } of orders) reject(reason)
    this.busy -= 1
    this.fillPlaces()
  }
}
