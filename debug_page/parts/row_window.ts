import { type RefObject, useLayoutEffect, useRef, useState } from 'react'

interface Rows<Item> {
  readonly items: readonly Item[]
  readonly rowHeight: number
  readonly keyOf: (item: Item) => string | number
  /** Whether the list stays at its end when items are added, unless the user has scrolled up. */
  readonly isFollowing?: boolean | undefined
  /** The number of rows to render beyond the edges. By default a few, for scrolling without gaps. */
  readonly spare?: number
}

export interface RowWindow<Item> {
  /** The scrolling element. */
  readonly scroller: RefObject<HTMLDivElement | null>
  /** To be called when it scrolls. */
  readonly onScroll: () => void
  /** The items to render. */
  readonly shown: readonly Item[]
  /** The index of the first of them. */
  readonly start: number
}

/**
 * Tells which rows of a long list are visible. They keep their place when rows before them are added
 * or removed.
 */
export function useRowWindow<Item>(rows: Rows<Item>): RowWindow<Item> {
  const { items, rowHeight, keyOf, isFollowing, spare = 8 } = rows
  const scroller = useRef<HTMLDivElement>(null)
  const [view, setView] = useState({ top: 0, height: 0 })
  /** The first visible row; `isAtEnd` tells whether the last one is visible. */
  const anchor = useRef<{ key: string | number; offset: number } | null>(null)
  const isAtEnd = useRef(true)

  useLayoutEffect(() => {
    const element = scroller.current
    if (!element) return
    const observer = new ResizeObserver(() => {
      if (isFollowing && isAtEnd.current) element.scrollTop = element.scrollHeight
      setView({ top: element.scrollTop, height: element.clientHeight })
    })
    observer.observe(element)
    return () => observer.disconnect()
  }, [isFollowing])

  useLayoutEffect(() => {
    const element = scroller.current
    if (!element) return
    if (isFollowing && isAtEnd.current) element.scrollTop = items.length * rowHeight
    else if (anchor.current) {
      const { key, offset } = anchor.current
      const index = items.findIndex((item) => keyOf(item) === key)
      if (index >= 0) element.scrollTop = index * rowHeight + offset
    }
  }, [items, rowHeight, keyOf, isFollowing])

  const onScroll = () => {
    const element = scroller.current
    if (!element) return
    const { scrollTop, clientHeight, scrollHeight } = element
    const first = items[Math.floor(scrollTop / rowHeight)]
    anchor.current =
      first && scrollTop > 0 ? { key: keyOf(first), offset: scrollTop % rowHeight } : null
    isAtEnd.current = scrollTop + clientHeight > scrollHeight - rowHeight
    setView({ top: scrollTop, height: clientHeight })
  }

  const start = Math.max(0, Math.floor(view.top / rowHeight) - spare)
  const shown = items.slice(start, Math.ceil((view.top + view.height) / rowHeight) + spare)
  return { scroller, onScroll, shown, start }
}
