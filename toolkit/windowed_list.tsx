/** A virtualized list: of its many cards, only those near the viewport are rendered. */

import { memo, type ReactNode, useLayoutEffect, useReducer, useState } from 'react'
import { ListWindow } from '#toolkit/list_window.ts'
import styles from '#toolkit/windowed_list.module.css'

export interface WindowedListProps<T extends object> {
  /** Identified by reference: an item that stays the same object keeps its place. */
  items: readonly T[]
  /** Draws one card. Cards may have any height, and may change it. */
  children: (item: T, index: number) => ReactNode
  columns?: number | undefined
  columnGap?: number | undefined
  rowGap?: number | undefined
}

export function WindowedList<T extends object>(props: WindowedListProps<T>) {
  const { items, children, columns = 1, columnGap = 0, rowGap = 0 } = props
  const [, redraw] = useReducer((count: number) => count + 1, 0)
  const [view] = useState(() => new ListWindow(redraw))
  useLayoutEffect(view.measure)
  const { cards, height } = view.draw(items, columns, rowGap)
  return (
    <div ref={view.attach} className={styles.list} style={{ height }}>
      {cards.map(({ index, column, top }) => (
        <div
          key={index}
          ref={view.attachCard}
          className={styles.card}
          data-index={index}
          style={{
            top,
            left: `calc((100% + ${columnGap}px) / ${columns} * ${column})`,
            width: `calc((100% + ${columnGap}px) / ${columns} - ${columnGap}px)`,
          }}
        >
          <Card draw={children as Draw} item={items[index]} index={index} />
        </div>
      ))}
    </div>
  )
}

type Draw = (item: unknown, index: number) => ReactNode

/** Memoized: not rendered again while the list scrolls. */
const Card = memo(({ draw, item, index }: { draw: Draw; item: unknown; index: number }) =>
  draw(item, index),
)
