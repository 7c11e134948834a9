/**
 * A bar that scrolls away with the list below it, and comes back as soon as the list is scrolled
 * back. The browser moves it: only at a turn does it get another place in the page.
 */

import { type RefObject, useEffectEvent, useLayoutEffect } from 'react'

interface BarScroll {
  offset(): number
  follow(listener: () => void): () => void
}

/** The bar must lie at the top of the page. After a change of the tab it is there. */
export function useFloatingBar(
  bar: RefObject<HTMLElement | null>,
  scroll: BarScroll,
  { tab, isFloating }: { readonly tab: number; readonly isFloating: boolean },
): void {
  useLayoutEffect(() => {
    if (!isFloating || !bar.current) return
    const { current: view } = bar
    let height = 0
    let before = 0
    const resized = new ResizeObserver(() => {
      height = view.offsetHeight
      // Holds it at the top of the screen where its place is further down.
      Object.assign(view.style, { top: 'auto', bottom: `calc(100% - ${height}px)` })
    })
    resized.observe(view)
    const ignoreScroll = scroll.follow(() => {
      const offset = scroll.offset()
      const place = placeOf(view)
      if (offset > before && place > before) put(view, before)
      if (offset < before && place < before - height) put(view, before - height)
      before = offset
    })
    return () => {
      resized.disconnect()
      ignoreScroll()
    }
  }, [bar, scroll, isFloating])

  const show = useEffectEvent((_tab: number) => {
    if (isFloating && bar.current) put(bar.current, scroll.offset())
  })
  useLayoutEffect(() => show(tab), [tab])
}

const placeOf = (bar: HTMLElement) => Number.parseFloat(bar.style.marginTop) || 0

/** What follows the bar stays where it is. */
function put(bar: HTMLElement, place: number): void {
  Object.assign(bar.style, { marginTop: `${place}px`, marginBottom: `${-place}px` })
}
