/** Synchronises the tabs of the page with its scroll position. Each tab belongs to a section. */

import { Notifier } from '#toolkit/notifier.ts'
import { PageScroll } from '#toolkit/page_scroller.tsx'

/** A section is selected when its top is less than this far below the tabs, in pixels. */
const readingRoom = 180
/** Milliseconds after a tap in which scrolling does not change the selected tab. */
const jumpTime = 200

export class DetailSections {
  readonly scroll = new PageScroll()
  readonly current = new Notifier(0)
  /** The element whose children are the sections. */
  list: HTMLElement | null = null
  private jumpedAt = Number.NEGATIVE_INFINITY

  /** Returns the function that removes the listener. */
  followScroll(): () => void {
    return this.scroll.onScroll(({ element, innerOffset }) => {
      if (performance.now() - this.jumpedAt < jumpTime) return
      const starts = this.starts()
      // At the end of the page the last section is selected, even if it is too short to reach the
      // tabs.
      const read = isAtEnd(element)
        ? starts.length - 1
        : starts.findLastIndex((start) => innerOffset >= start - readingRoom)
      this.current.value = Math.max(0, read)
    })
  }

  jumpTo(section: number): void {
    if (section === this.current.value) return
    this.jumpedAt = performance.now()
    if (section === 0) this.scroll.showHeader()
    else this.scroll.jumpInner(this.starts()[section] ?? 0)
  }

  /** The scroll position of each section, relative to the first one. */
  private starts(): number[] {
    const tops = [...(this.list?.children ?? [])].map(
      (section) => (section as HTMLElement).offsetTop,
    )
    return tops.map((top) => top - (tops[0] ?? 0))
  }
}

const isAtEnd = (scroller: HTMLElement | null) =>
  scroller !== null &&
  scroller.scrollTop > 0 &&
  scroller.scrollTop + scroller.clientHeight >= scroller.scrollHeight - 1
