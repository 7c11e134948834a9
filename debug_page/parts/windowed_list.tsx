/*
 * Renders a list box with rows of equal height, of which only those near the visible part exist as
 * elements. `useRowWindow` watches the scrolling element and tells which slice to render; a
 * container as high as all rows together gives the scroll bar its range, and an offset moves the
 * slice to its place. The selection belongs to the parent: clicks and keys call `onSelect`, and
 * the parent passes the key back as `selected`.
 */
import { type KeyboardEvent, type ReactNode, useId } from 'react'
import { useRowWindow } from '#debug_page/parts/row_window.ts'
import styles from '#debug_page/parts/windowed_list.module.css'

interface WindowedListProps<Item> {
  readonly label: string
  readonly items: readonly Item[]
  /**
   * In pixels. Positions are computed from it, so no row may be higher or lower.
   */
  readonly rowHeight: number
  /**
   * Must be unique within the list and stable, since it identifies the selected row and the row
   * that keeps its place.
   */
  readonly keyOf: (item: Item) => string | number
  readonly row: (item: Item) => ReactNode
  readonly selected?: string | number | null
  readonly onSelect?: (item: Item) => void
  /** Whether the list stays at its end when items are added, unless the user has scrolled up. */
  readonly isFollowing?: boolean
}

/** A long list of which one item can be selected. */
export function WindowedList<Item>(props: WindowedListProps<Item>) {
  const { label, items, rowHeight, keyOf, row, selected = null, onSelect, isFollowing } = props
  const { scroller, onScroll, shown, start } = useRowWindow({
    items,
    rowHeight,
    keyOf,
    isFollowing,
  })
  // Keeps the element ids of several lists on one page apart.
  const id = useId()

  const move = (event: KeyboardEvent) => {
    // This is -1 if nothing is selected; then the down arrow goes to the first row and the up
    // arrow to the last.
    const current = items.findIndex((item) => keyOf(item) === selected)
    const steps: Readonly<Record<string, number>> = {
      ArrowDown: current + 1,
      ArrowUp: current < 0 ? items.length - 1 : Math.max(0, current - 1),
      Home: 0,
      End: items.length - 1,
    }
    const target = steps[event.key]
    const item = target === undefined ? undefined : items[target]
    // Other keys, an empty list and the down arrow on the last row end here, which leaves the key
    // to the browser.
    if (target === undefined || !item || !onSelect) return
    // Otherwise the browser would scroll the list in addition.
    event.preventDefault()
    onSelect(item)
    const element = scroller.current
    if (!element) return
    // Computed, since the target row may not be rendered yet. Row 30 of height 20 spans 600 to
    // 620; in a list 200 high that is scrolled to 300, it lies below the edge at 500, so the list
    // scrolls to 420.
    const [top, bottom] = [target * rowHeight, (target + 1) * rowHeight]
    if (top < element.scrollTop) element.scrollTop = top
    else if (bottom > element.scrollTop + element.clientHeight) {
      element.scrollTop = bottom - element.clientHeight
    }
  }

  // `aria-activedescendant` must name an existing element, and the selected row may be scrolled
  // out of the slice.
  const isSelectedShown = shown.some((item) => keyOf(item) === selected)
  return (
    <div
      ref={scroller}
      className={styles.scroller}
      role="listbox"
      aria-label={label}
      aria-activedescendant={isSelectedShown ? `${id}${selected}` : undefined}
      tabIndex={0}
      onScroll={onScroll}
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
