/**
 * A queue of jobs with limited concurrency. Jobs of one group run together, as a batch. The group
 * with the latest job comes first (LIFO), since the user has scrolled on; among groups that are
 * about as late as one another it is first in, first out.
 */

export interface Job<Request, Result> {
  readonly request: Request
  resolve(result: Result | Promise<Result>): void
}

interface Waiting<Request, Result> extends Job<Request, Result> {
  readonly signal: AbortSignal | undefined
  reject(error: unknown): void
}

interface Group<Request, Result> {
  readonly addedAt: number
  readonly load: number
  readonly jobs: readonly Waiting<Request, Result>[]
}

/** Jobs within so many milliseconds count as simultaneous, like those of a new page. */
const simultaneous = 100
/**
 * Batching delay in milliseconds: jobs come one by one, so the rest of a group is about to arrive.
 */
const batchingDelay = 4

export class BatchQueue<Request, Result> {
  /** By the names of the groups, the newest at the end. */
  private readonly waiting = new Map<string, Group<Request, Result>>()
  /** The load of all groups that are running. */
  private busy = 0

  /**
   * `capacity`: the load that runs at a time; a larger one runs alone. `runBatch` resolves its jobs;
   * those that it leaves fail with what it throws.
   */
  constructor(
    private readonly capacity: number,
    private readonly runBatch: (jobs: readonly Job<Request, Result>[]) => Promise<void>,
  ) {}

  /** Whether a job is running or waiting. */
  get isBusy(): boolean {
    return this.busy > 0 || this.waiting.size > 0
  }

  /** Rejects as soon as `signal` aborts. `load`: that of the group, whatever its jobs. */
  add(group: string, request: Request, signal?: AbortSignal, load = 1): Promise<Result> {
    return new Promise((resolve, reject) => {
      signal?.throwIfAborted()
      signal?.addEventListener('abort', () => reject(signal.reason))
      const { jobs = [] } = this.waiting.get(group) ?? {}
      const job = { request, signal, resolve, reject }
      this.waiting.delete(group)
      this.waiting.set(group, { addedAt: performance.now(), load, jobs: [...jobs, job] })
      setTimeout(() => this.startJobs(), batchingDelay)
    })
  }

  private startJobs(): void {
    for (;;) {
      const groups = [...this.waiting]
      const newest = groups.at(-1)?.[1].addedAt ?? 0
      const next = groups.find(([, { addedAt }]) => newest - addedAt < simultaneous)
      if (!next) return
      const [name, { jobs, load }] = next
      const wanted = jobs.filter(({ signal }) => !signal?.aborted)
      const hasRoom = this.busy === 0 || this.busy + load <= this.capacity
      if (wanted.length > 0 && !hasRoom) return
      this.waiting.delete(name)
      if (wanted.length > 0) void this.work(wanted, load)
    }
  }

  private async work(jobs: readonly Waiting<Request, Result>[], load: number): Promise<void> {
    this.busy += load
    let reason: unknown = new Error('the job was forgotten')
    try {
      await this.runBatch(jobs)
    } catch (error) {
      reason = error
    }
    for (const { reject } of jobs) reject(reason)
    this.busy -= load
    this.startJobs()
  }
}
