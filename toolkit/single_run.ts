/** Ignores work while other work is running, such as that of the second of two quick taps. */
export class SingleRun {
  private isRunning = false

  /** Settles as the work does. Resolves with undefined at once if the work is ignored. */
  async run<Result>(work: () => Promise<Result>): Promise<Result | undefined> {
    if (this.isRunning) return undefined
    this.isRunning = true
    try {
      return await work()
    } finally {
      this.isRunning = false
    }
  }
}
