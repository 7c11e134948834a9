/** For questions that may overlap, of which only the newest one counts. */
export class NewestQuestion {
  private newest = 0

  /** Begins a question, or gives up the last one. The result tells whether it is still the newest. */
  begin(): () => boolean {
    const question = ++this.newest
    return () => question === this.newest
  }
}
