/**
 * A page with a collapsing header, a sticky bar and tabs below it, all in one scroll container.
 * Nothing renders while it scrolls: listeners write styles to elements.
 */

import { Children, type ReactNode, useLayoutEffect, useRef, useState } from 'react'
import { FloatingBar } from '#toolkit/floating_bar.tsx'
import styles from '#toolkit/page_scroller.module.css'
import { scrollSmoothly } from '#toolkit/smooth_scroll.ts'
import { useTabMotion } from '#toolkit/tab_motion.ts'

/** Made by the page, for all that follow its scroller or move it. */
export class PageScroll {
  /** The scrolling element, while the page is mounted. */
  element: HTMLElement | null = null
  /** The scroll offset within the header. */
  headerOffset = 0
  /** The scroll offset of the shown tab below the bar. */
  innerOffset = 0
  /** Whether the bar stands at the top. */
  isHeaderGone = false
  private header: HTMLElement | null = null
  private tab = 0
  private readonly innerOffsets = new Map<number, number>()
  private readonly listeners = new Set<(scroll: PageScroll) => void>()
  /** Hidden elements neither scroll nor have a size: the last jump is deferred. */
  private waiting: ((headerHeight: number) => number) | null = null
  private readonly resized = new ResizeObserver(() => {
    if (this.waiting) this.jump(this.waiting)
    else this.update()
  })

  /** Calls the listener at once and after every movement. Returns the function that removes it. */
  onScroll(listener: (scroll: PageScroll) => void): () => void {
    this.listeners.add(listener)
    listener(this)
    return () => this.listeners.delete(listener)
  }

  /** Shows the whole header, and every tab from its beginning. */
  toTop(): void {
    this.innerOffsets.clear()
    this.jump(() => 0)
  }

  /** Puts these tabs back to their beginning, for new content. The header stays where it is. */
  restartTabs(...tabs: readonly number[]): void {
    for (const tab of tabs) this.innerOffsets.delete(tab)
    if (tabs.includes(this.tab)) this.jump((headerHeight) => Math.min(headerHeight, this.offset()))
  }

  /** The header glides away; the shown tab stays where it is. */
  hideHeader(): void {
    const height = this.header?.offsetHeight ?? 0
    if (this.headerOffset < height) scrollSmoothly(this.element, { top: height })
  }

  /** Takes the header away and the shown tab to this offset, or to its end. */
  jumpInner(offset: number): void {
    this.jump((headerHeight) => headerHeight + offset)
  }

  /** For the scroller itself: it puts the tab back to where it was left. */
  showTab(tab: number): void {
    if (tab === this.tab) return
    const offset = this.offset()
    this.tab = tab
    this.jump((headerHeight) => this.offsetIn(tab, headerHeight, offset))
  }

  /** For the scroller itself: where the page stands, and where it would stand with this tab. */
  offset(): number {
    return this.headerOffset + this.innerOffset
  }

  offsetOf(tab: number): number {
    return this.offsetIn(tab, this.header?.offsetHeight ?? 0, this.offset())
  }

  private offsetIn(tab: number, headerHeight: number, present: number) {
    const inner = this.innerOffsets.get(tab)
    return inner ? headerHeight + inner : Math.min(headerHeight, present)
  }

  showHeader(): void {
    this.jump(() => 0)
  }

  attach(element: HTMLElement, header: HTMLElement): () => void {
    this.element = element
    this.header = header
    const update = () => this.update()
    this.resized.observe(element)
    this.resized.observe(header)
    element.addEventListener('scroll', update, { passive: true })
    return () => {
      this.resized.disconnect()
      element.removeEventListener('scroll', update)
      this.element = null
    }
  }

  private jump(target: (headerHeight: number) => number) {
    this.waiting = target
    if (!this.element) return
    if (!this.element.clientHeight) {
      // Observed anew: an element that is hidden and shown within the same frame would not count as
      // resized.
      this.resized.unobserve(this.element)
      this.resized.observe(this.element)
      return
    }
    this.waiting = null
    this.element.scrollTop = target(this.header?.offsetHeight ?? 0)
    this.update()
  }

  private update() {
    if (!this.element?.clientHeight || !this.header) return
    const { scrollTop } = this.element
    this.headerOffset = Math.min(scrollTop, this.header.offsetHeight)
    this.innerOffset = scrollTop - this.headerOffset
    // The browser rounds offsets, each in its own way.
    this.isHeaderGone = scrollTop > this.header.offsetHeight - 1
    this.innerOffsets.set(this.tab, this.innerOffset)
    for (const listener of this.listeners) listener(this)
  }
}

interface Props {
  scroll: PageScroll
  header?: ReactNode
  /** Stands above the tabs, and at the top once the header has gone. */
  bar: ReactNode
  /** Whether the bar scrolls away too, and comes back as soon as the page is scrolled back. */
  barFloats?: boolean
  /** One view for each tab, made when it is first shown and kept from then on. */
  children: ReactNode
  tab?: number
  /** Called with the next tab after a swipe. */
  onTab?: (tab: number) => void
  /** Keeps the page at its top. */
  locked?: boolean
}

export function PageScroller(props: Props) {
  const { scroll, header, bar, barFloats = false, children, tab = 0, onTab, locked = false } = props
  const scroller = useRef<HTMLDivElement>(null)
  const headerView = useRef<HTMLDivElement>(null)
  const [made, setMade] = useState<readonly number[]>([tab])

  useLayoutEffect(() => {
    if (!scroller.current || !headerView.current) return
    return scroll.attach(scroller.current, headerView.current)
  }, [scroll])

  const motion = useTabMotion(scroll, tab, Children.count(children), onTab)
  const { swipe, tabView, beside, besideView } = motion
  const seen = beside === null ? [tab] : [tab, beside]
  if (seen.some((index) => !made.includes(index))) setMade([...new Set([...made, ...seen])])

  useLayoutEffect(() => {
    if (locked) scroll.showHeader()
  }, [scroll, locked])

  return (
    <div ref={scroller} className={styles.scroller} data-locked={locked || undefined}>
      <div ref={headerView} className={styles.header}>
        {header}
      </div>
      <div className={styles.page}>
        {barFloats ? (
          <FloatingBar scroll={scroll} tab={tab}>
            {bar}
          </FloatingBar>
        ) : (
          <div className={styles.bar}>{bar}</div>
        )}
        <div ref={swipe} className={styles.tabs}>
          {Children.map(children, (view, index) => (
            <div
              ref={index === tab ? tabView : index === beside ? besideView : null}
              className={styles.tab}
              data-beside={index === beside || undefined}
              hidden={!seen.includes(index)}
              inert={index !== tab}
            >
              {made.includes(index) && view}
            </div>
          ))}
        </div>
      </div>
    </div>
  )
}
