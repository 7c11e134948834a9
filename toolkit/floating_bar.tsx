/**
 * A bar at the top of a page that scrolls away with it, and comes back as soon as the page is
 * scrolled back ("quick return"). It is a sticky element, which the browser moves: scripts only
 * move it in the page where the scroll direction changes.
 */

import { type ReactNode, useEffectEvent, useLayoutEffect, useRef } from 'react'
import styles from '#toolkit/floating_bar.module.css'

interface FloatingBarProps {
  scroll: {
    /** The scroll offset of the page below its header. */
    readonly innerOffset: number
    onScroll(listener: () => void): () => void
  }
  /** The index of the shown tab. The bar comes back when it changes. */
  tab: number
  children: ReactNode
}

export function FloatingBar({ scroll, tab, children }: FloatingBarProps) {
  const spacer = useRef<HTMLDivElement>(null)
  const bar = useRef<HTMLDivElement>(null)
  /** The bar's offset in the page, while it is scrolled out of view. */
  const place = useRef(0)

  const put = useEffectEvent((next: number) => {
    place.current = next
    if (spacer.current) spacer.current.style.height = `${next}px`
    // The negative margin keeps what follows in its place.
    if (bar.current) bar.current.style.marginBottom = `${-next}px`
  })

  useLayoutEffect(() => {
    const { current: view } = bar
    if (!view) return
    let height = 0
    let before = 0
    const resized = new ResizeObserver(() => {
      height = view.offsetHeight
      view.style.bottom = `calc(100% - ${height}px)`
    })
    resized.observe(view)
    const ignoreScroll = scroll.onScroll(() => {
      const { innerOffset: offset } = scroll
      if (offset > before && place.current > before) put(before)
      if (offset < before && place.current < before - height) put(before - height)
      before = offset
    })
    return () => {
      resized.disconnect()
      ignoreScroll()
    }
  }, [scroll])

  const show = useEffectEvent((_tab: number) => put(scroll.innerOffset))
  useLayoutEffect(() => show(tab), [tab])

  return (
    <>
      <div ref={spacer} className={styles.spacer} />
      <div ref={bar} className={styles.bar}>
        {children}
      </div>
    </>
  )
}
