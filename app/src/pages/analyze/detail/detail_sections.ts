/** Keeps the tabs of the page and its scroller together: each tab stands for a section. */

import { Notifier } from '#toolkit/notifier.ts'
import { PageScroll } from '#toolkit/page_scroller.tsx'

/** How far the page has gone under the tabs when the second, third and fourth section begin. */
const starts = [98, 379, 857]
/** Where a tap takes it. The last section goes up as far as it can, its head stays in sight. */
const targets = [98, 379, 1049]
/** Milliseconds after a tap in which scrolling changes no tab. */
const jumpTime = 200

export class DetailSections {
  readonly scroll = new PageScroll()
  readonly current = new Notifier(0)
  private jumpedAt = Number.NEGATIVE_INFINITY

  /** Returns the function that ends it. */
  followScroll(): () => void {
    return this.scroll.follow(({ element, innerOffset }) => {
      if (performance.now() - this.jumpedAt < jumpTime) return
      this.current.value = isAtEnd(element) ? starts.length : sectionAt(innerOffset)
    })
  }

  jumpTo(section: number): void {
    if (section === this.current.value) return
    this.jumpedAt = performance.now()
    const target = targets[section - 1]
    if (target === undefined) this.scroll.showHeader()
    else this.scroll.jumpInner(target)
  }
}

const sectionAt = (offset: number) => starts.filter((start) => offset >= start).length

/** The last section may be too short to get as far as its start. */
const isAtEnd = (scroller: HTMLElement | null) =>
  scroller !== null &&
  scroller.scrollTop > 0 &&
  scroller.scrollTop + scroller.clientHeight >= scroller.scrollHeight - 1
