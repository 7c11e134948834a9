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
  private busy = 0

  /** `runBatch` resolves its jobs; those that it leaves fail with what it throws. */
  constructor(
    private readonly concurrency: number,
    private readonly runBatch: (jobs: readonly Job<Request, Result>[]) => Promise<void>,
  ) {}

  /** Whether a job is running or waiting. */
  get isBusy(): boolean {
    return this.busy > 0 || this.waiting.size > 0
  }

  /** Rejects as soon as `signal` aborts. */
  add(group: string, request: Request, signal?: AbortSignal): Promise<Result> {
    return new Promise((resolve, reject) => {
      signal?.throwIfAborted()
      signal?.addEventListener('abort', () => reject(signal.reason))
      const { jobs = [] } = this.waiting.get(group) ?? {}
      const job = { request, signal, resolve, reject }
      this.waiting.delete(group)
      this.waiting.set(group, { addedAt: performance.now(), jobs: [...jobs, job] })
      setTimeout(() => this.startJobs(), batchingDelay)
    })
  }

  private startJobs(): void {
    while (this.busy < this.concurrency) {
      const jobs = this.takeGroup()?.filter(({ signal }) => !signal?.aborted)
      if (!jobs) return
      if (jobs.length > 0) void this.work(jobs)
    }
  }

  private takeGroup(): readonly Waiting<Request, Result>[] | null {
    const groups = [...this.waiting]
    const newest = groups.at(-1)?.[1].addedAt ?? 0
    const next = groups.find(([, { addedAt }]) => newest - addedAt < simultaneous)
    if (!next) return null
    const [name, { jobs }] = next
    this.waiting.delete(name)
    return jobs
  }

  private async work(jobs: readonly Waiting<Request, Result>[]): Promise<void> {
    this.busy += 1
    let reason: unknown = new Error('the job was forgotten')
    try {
      await this.runBatch(jobs)
    } catch (error) {
      reason = error
    }
    for (const { reject } of jobs) reject(reason)
    this.busy -= 1
    this.startJobs()
  }
}
