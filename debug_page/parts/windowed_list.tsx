import { type KeyboardEvent, type ReactNode, useId, useLayoutEffect, useRef, useState } from 'react'
import styles from '#debug_page/parts/windowed_list.module.css'

interface WindowedListProps<Item> {
  readonly label: string
  readonly items: readonly Item[]
  readonly rowHeight: number
  readonly keyOf: (item: Item) => string | number
  readonly row: (item: Item) => ReactNode
  readonly selected?: string | number | null
  readonly onSelect?: (item: Item) => void
  /** Whether the list stays at its end when items are added, unless the user has scrolled up. */
  readonly isFollowing?: boolean
}

/** The number of rows to render beyond the edges, for scrolling without gaps. */
const spare = 8

/**
 * Renders only the visible rows. They keep their place when rows before them are added or removed.
 */
export function WindowedList<Item>(props: WindowedListProps<Item>) {
  const { label, items, rowHeight, keyOf, row, selected = null, onSelect, isFollowing } = props
  const scroller = useRef<HTMLDivElement>(null)
  const [view, setView] = useState({ top: 0, height: 0 })
  /** The first visible row; `isAtEnd` tells whether the last one is visible. */
  const anchor = useRef<{ key: string | number; offset: number } | null>(null)
  const isAtEnd = useRef(true)
  const id = useId()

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

  const readPlace = () => {
    const element = scroller.current
    if (!element) return
    const { scrollTop, clientHeight, scrollHeight } = element
    const first = items[Math.floor(scrollTop / rowHeight)]
    anchor.current =
      first && scrollTop > 0 ? { key: keyOf(first), offset: scrollTop % rowHeight } : null
    isAtEnd.current = scrollTop + clientHeight > scrollHeight - rowHeight
    setView({ top: scrollTop, height: clientHeight })
  }

  const move = (event: KeyboardEvent) => {
    const current = items.findIndex((item) => keyOf(item) === selected)
    const steps: Readonly<Record<string, number>> = {
      ArrowDown: current + 1,
      ArrowUp: current < 0 ? items.length - 1 : Math.max(0, current - 1),
      Home: 0,
      End: items.length - 1,
    }
    const target = steps[event.key]
    const item = target === undefined ? undefined : items[target]
    if (target === undefined || !item || !onSelect) return
    event.preventDefault()
    onSelect(item)
    const element = scroller.current
    if (!element) return
    const [top, bottom] = [target * rowHeight, (target + 1) * rowHeight]
    if (top < element.scrollTop) element.scrollTop = top
    else if (bottom > element.scrollTop + element.clientHeight) {
      element.scrollTop = bottom - element.clientHeight
    }
  }

  const start = Math.max(0, Math.floor(view.top / rowHeight) - spare)
  const shown = items.slice(start, Math.ceil((view.top + view.height) / rowHeight) + spare)
  const isSelectedShown = shown.some((item) => keyOf(item) === selected)
  return (
    <div
      ref={scroller}
      className={styles.scroller}
      role="listbox"
      aria-label={label}
      aria-activedescendant={isSelectedShown ? `${id}${selected}` : undefined}
      tabIndex={0}
      onScroll={readPlace}
      onKeyDown={move}
    >
      <div className={styles.content} style={{ height: items.length * rowHeight }}>
        <div style={{ translate: `0 ${start * rowHeight}px` }}>
          {shown.map((item) => {
            const key = keyOf(item)
            return (
              // biome-ignore lint/a11y/useKeyWithClickEvents: the list itself takes the keys
              <div
                key={key}
                id={`${id}${key}`}
                role="option"
                tabIndex={-1}
                aria-selected={key === selected}
                className={styles.row}
                style={{ height: rowHeight }}
                onClick={() => onSelect?.(item)}
              >
                {row(item)}
              </div>
            )
          })}
        </div>
      </div>
    </div>
  )
}
