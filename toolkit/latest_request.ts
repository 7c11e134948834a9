/** Guards against stale replies: of overlapping requests, only the latest one counts. */
export class NewestQuestion {
  private newest = 0

  /**
   * Begins a request, which makes the last one stale. The result tells whether it is still the
   * latest.
   */
  begin(): () => boolean {
    const question = ++this.newest
    return () => question === this.newest
  }
}
