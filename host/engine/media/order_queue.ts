/**
 * Orders that wait for one of a few places. Those of one group are carried out together. The group
 * with the latest order comes first, since the user has moved on; of groups that are about as late
 * as one another the first is first.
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

/** Orders within so many milliseconds count as made at the same time, like those of a new page. */
const sameTime = 100
/** Orders come one by one; with the first of a group its others have nearly arrived. */
const arrival = 4

export class OrderQueue<Request, Result> {
  /** By the names of the groups, the newest at the end. */
  private readonly waiting = new Map<string, Group<Request, Result>>()
  private busy = 0

  /** `carryOut` resolves its orders; those that it leaves fail with what it throws. */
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
