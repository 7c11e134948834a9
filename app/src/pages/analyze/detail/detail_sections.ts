/** Keeps the tabs of the page and its scroller together: each tab stands for a section. */

import { Notifier } from '#toolkit/notifier.ts'
import { PageScroll } from '#toolkit/page_scroller.tsx'

/** A section counts as the one that is read from this far below the tabs on. */
const readingRoom = 180
/** Milliseconds after a tap in which scrolling changes no tab. */
const jumpTime = 200

export class DetailSections {
  readonly scroll = new PageScroll()
  readonly current = new Notifier(0)
  /** The element whose children are the sections. */
  list: HTMLElement | null = null
  private jumpedAt = Number.NEGATIVE_INFINITY

  /** Returns the function that ends it. */
  followScroll(): () => void {
    return this.scroll.follow(({ element, innerOffset }) => {
      if (performance.now() - this.jumpedAt < jumpTime) return
      const starts = this.starts()
      // The last section may be too short to get as far as its start.
      const isRead = (start: number) => isAtEnd(element) || innerOffset >= start - readingRoom
      this.current.value = Math.max(0, starts.findLastIndex(isRead))
    })
  }

  jumpTo(section: number): void {
    if (section === this.current.value) return
    this.jumpedAt = performance.now()
    if (section === 0) this.scroll.showHeader()
    else this.scroll.jumpInner(this.starts()[section] ?? 0)
  }

  /** How far the page goes under the tabs until each section stands where the first one stood. */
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
