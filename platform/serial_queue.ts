/**
 * A queue that runs asynchronous work one after another (a mutex). What fails holds up nothing
 * behind it.
 */
export class SerialQueue {
  private last: Promise<unknown> = Promise.resolve()

  /**
   * Settles as the work does. Reentrant calls deadlock: work must not wait for other work of the
   * same queue.
   */
  run<Result>(work: () => Result | Promise<Result>): Promise<Result> {
    const result = this.last.then(work)
    this.last = result.catch(() => {})
    return result
  }

  /** Resolves when the queue is empty, later work included. */
  async idle(): Promise<void> {
    for (let seen: unknown; seen !== this.last; await seen) seen = this.last
  }
}
