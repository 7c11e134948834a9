/**
 * How far the timeline is scrolled. The editor moves it while the project plays; the user's own
 * scrolling moves the playhead.
 */
export class TrackScrollController {
  private element: HTMLElement | null = null

  /** `offset` in CSS pixels. */
  constructor(private offset = 0) {}

  /** The element that scrolls, as its ref. */
  readonly attach = (element: HTMLElement | null): void => {
    this.element = element
    if (element) element.scrollLeft = this.offset
  }

  jumpTo(offset: number): void {
    this.offset = offset
    if (this.element) this.element.scrollLeft = offset
  }

  /**
   * To be asked on each scroll event: where the user has scrolled to. Undefined where the editor has
   * done it itself; the browser tells of that a frame late, when playing may have ended.
   */
  readUserScroll(): number | undefined {
    const offset = this.element?.scrollLeft ?? this.offset
    // Browsers round it to physical pixels.
    if (Math.abs(offset - this.offset) <= 1) return undefined
    this.offset = offset
    return offset
  }
}
