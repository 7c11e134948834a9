/**
 * A page with a header that scrolls away, a bar that stays, and tabs below it, all on one scroller.
 * Nothing renders while it scrolls: listeners write styles to elements.
 */

import { Children, type ReactNode, type RefObject, useLayoutEffect, useRef, useState } from 'react'
import { useGestures } from '#toolkit/gestures.ts'
import { appear } from '#toolkit/motion.ts'
import styles from '#toolkit/page_scroller.module.css'
import { unawaited } from '#toolkit/unawaited.ts'

/** Made by the page, for all that follow its scroller or move it. */
export class PageScroll {
  /** The scrolling element, while the page is mounted. */
  element: HTMLElement | null = null
  /** How far the header has gone. */
  headerOffset = 0
  /** How far the shown tab has gone under the bar. */
  innerOffset = 0
  private header: HTMLElement | null = null
  private tab = 0
  private readonly innerOffsets = new Map<number, number>()
  private readonly listeners = new Set<(scroll: PageScroll) => void>()
  /** Out of sight an element neither scrolls nor has a size: the last jump waits. */
  private waiting: ((headerHeight: number) => number) | null = null

  /** Calls the listener at once and after every movement. Returns the function that removes it. */
  follow(listener: (scroll: PageScroll) => void): () => void {
    this.listeners.add(listener)
    listener(this)
    return () => this.listeners.delete(listener)
  }

  /** Shows the whole header, and every tab from its beginning. */
  toTop(): void {
    this.innerOffsets.clear()
    this.jump(() => 0)
  }

  /** Takes the header away and the shown tab to this offset. */
  jumpInner(offset: number): void {
    this.jump((headerHeight) => headerHeight + offset)
  }

  jumpInnerToEnd(): void {
    this.jump(() => this.element?.scrollHeight ?? 0)
  }

  /** For the scroller itself: it puts the tab back to where it was left. */
  showTab(tab: number): void {
    if (tab === this.tab) return
    this.tab = tab
    const offset = this.innerOffsets.get(tab)
    this.jump((headerHeight) =>
      offset ? headerHeight + offset : Math.min(headerHeight, this.element?.scrollTop ?? 0),
    )
  }

  showHeader(): void {
    this.jump(() => 0)
  }

  attach(element: HTMLElement, header: HTMLElement): () => void {
    this.element = element
    this.header = header
    const update = () => this.update()
    const resized = new ResizeObserver(() => (this.waiting ? this.jump(this.waiting) : update()))
    resized.observe(element)
    resized.observe(header)
    element.addEventListener('scroll', update, { passive: true })
    return () => {
      resized.disconnect()
      element.removeEventListener('scroll', update)
      this.element = null
    }
  }

  private jump(target: (headerHeight: number) => number) {
    this.waiting = target
    if (!this.element?.clientHeight) return
    this.waiting = null
    this.element.scrollTop = target(this.header?.offsetHeight ?? 0)
    this.update()
  }

  private update() {
    if (!this.element?.clientHeight || !this.header) return
    const { scrollTop } = this.element
    this.headerOffset = Math.min(scrollTop, this.header.offsetHeight)
    this.innerOffset = scrollTop - this.headerOffset
    this.innerOffsets.set(this.tab, this.innerOffset)
    for (const listener of this.listeners) listener(this)
  }
}

interface Props {
  scroll: PageScroll
  header: ReactNode
  /** Stands above the tabs, and at the top once the header has gone. */
  bar: ReactNode
  /** One view for each tab, made when it is first shown and kept from then on. */
  children: ReactNode
  tab?: number
  /** Called with the next tab after a swipe. */
  onTab?: (tab: number) => void
  /** Keeps the page at its top. */
  locked?: boolean
}

export function PageScroller(props: Props) {
  const { scroll, header, bar, children, tab = 0, onTab, locked = false } = props
  const scroller = useRef<HTMLDivElement>(null)
  const headerView = useRef<HTMLDivElement>(null)
  const tabView = useRef<HTMLDivElement>(null)
  const tabBefore = useRef(tab)
  const [made, setMade] = useState<readonly number[]>([tab])
  if (!made.includes(tab)) setMade([...made, tab])

  useLayoutEffect(() => {
    if (!scroller.current || !headerView.current) return
    return scroll.attach(scroller.current, headerView.current)
  }, [scroll])

  useLayoutEffect(() => {
    scroll.showTab(tab)
    const side = Math.sign(tab - tabBefore.current)
    tabBefore.current = tab
    if (side) slideIn(tabView, { translate: `${side * 64}px`, opacity: 0 })
  }, [scroll, tab])

  useLayoutEffect(() => {
    if (locked) scroll.showHeader()
  }, [scroll, locked])

  const swipe = useTabSwipe(tabView, tab, Children.count(children), onTab)
  return (
    <div ref={scroller} className={styles.scroller} data-locked={locked || undefined}>
      <div ref={headerView}>{header}</div>
      <div className={styles.page}>
        <div className={styles.bar}>{bar}</div>
        <div ref={swipe} className={styles.tabs}>
          {Children.map(children, (view, index) => (
            <div ref={index === tab ? tabView : null} className={styles.tab} hidden={index !== tab}>
              {made.includes(index) && view}
            </div>
          ))}
        </div>
      </div>
    </div>
  )
}

/** Pixels per second. */
const flingSpeed = 400

/** The shown tab goes along with the finger, and unwillingly where there is no other beside it. */
function useTabSwipe(
  tabView: RefObject<HTMLElement | null>,
  tab: number,
  count: number,
  onTab: ((tab: number) => void) | undefined,
) {
  const distance = useRef(0)
  const pull = (to: number) => {
    distance.current = to
    const next = tab - Math.sign(to)
    const hasNext = next >= 0 && next < count
    const shift = hasNext ? to : to / 4
    if (tabView.current) tabView.current.style.translate = to ? `${shift}px` : ''
    return { shift, next: hasNext ? next : null }
  }
  return useGestures({
    pan: onTab && {
      axis: 'x',
      onMove: ({ dx }) => pull(distance.current + dx),
      onEnd: ({ velocityX }) => {
        const { current: swiped } = distance
        const { shift, next } = pull(swiped)
        pull(0)
        const isFling = Math.abs(velocityX) > flingSpeed
        const isFar = Math.abs(swiped) > (tabView.current?.clientWidth ?? 0) / 3
        const goesOn = isFling ? velocityX * swiped > 0 : isFar
        if (next !== null && goesOn) onTab(next)
        else slideIn(tabView, { translate: `${shift}px` })
      },
    },
  })
}

function slideIn({ current: view }: RefObject<HTMLElement | null>, from: Keyframe) {
  if (view) unawaited(appear(view, from, { duration: 200 }), 'sliding a tab in')
}
