/** Runs work one after another, in the order of the calls. What fails holds up nothing behind it. */
export class SerialQueue {
  private last: Promise<unknown> = Promise.resolve()

  /** Settles as the work does. Work that waits for other work of the same queue never ends. */
  run<Result>(work: () => Result | Promise<Result>): Promise<Result> {
    const result = this.last.then(work)
    this.last = result.catch(() => {})
    return result
  }

  /** Fulfils when all work is done, also what has come meanwhile. */
  async idle(): Promise<void> {
    for (let seen: unknown; seen !== this.last; await seen) seen = this.last
  }
}
