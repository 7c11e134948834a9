/** Guards against stale replies: of overlapping requests, only the latest one counts. */
export class LatestRequest {
  private newest = 0

  /**
   * Begins a request, which makes the last one stale. The result tells whether it is still the
   * latest.
   */
  begin(): () => boolean {
    const request = ++this.newest
    return () => request === this.newest
  }
}
