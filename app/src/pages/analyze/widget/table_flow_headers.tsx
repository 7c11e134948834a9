/**
 * A table that scrolls both ways, under its titles and beside its first column. All of it lies on
 * one scroller, so that titles and columns cannot part, and only the rows near the screen exist.
 */

import { type CSSProperties, type ReactNode, useLayoutEffect, useRef } from 'react'
import { PMLoadingWidget } from '#app/components/standard/standard_loading_widget.tsx'
import { hideWhilePushed } from '#app/pages/analyze/widget/hide_while_pushed.ts'
import styles from '#app/pages/analyze/widget/table_flow_headers.module.css'
import type { RefreshArea } from '#app/widgets/qrefresh/refresh_area.ts'
import { ReplacedItems } from '#app/widgets/replaced_items.tsx'
import { dragSideways } from '#toolkit/drag_sideways.ts'
import { scrollerOf } from '#toolkit/scroller_of.ts'
import { WindowedList } from '#toolkit/windowed_list.tsx'

export interface TableColumn {
  readonly key: string
  readonly width: number
  readonly title: ReactNode
}

/** Columns are as wide as figures need in the size of text that the phone is set to. */
export const columnWidth = (width: number) => `calc(${width} * var(--text-pixel))`

interface FlowStickyHeadersTableProps<Row extends object> {
  area: RefreshArea
  /** It and the footer stand before and behind the table, and do not move sideways. */
  header: ReactNode
  footer: ReactNode
  /** Above the titles of the rows. */
  corner: ReactNode
  columns: readonly TableColumn[]
  rows: readonly Row[]
  /** Others have been asked for. Until they come the rows are dimmed. */
  isOutdated?: boolean
  /** Draws a `TableRow`. */
  children: (row: Row) => ReactNode
  /** In the place of the table while it has no rows. */
  placeholder: ReactNode
}

export function FlowStickyHeadersTable<Row extends object>({
  area,
  header,
  footer,
  corner,
  columns,
  rows,
  isOutdated = false,
  children,
  placeholder,
}: FlowStickyHeadersTableProps<Row>) {
  const width = columns.reduce((sum, column) => sum + column.width, 0)
  const table = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    // The new rows are seen from their beginning.
    if (isOutdated && table.current) scrollerOf(table.current, 'y').scrollTop = 0
  }, [isOutdated])
  return (
    <div ref={dragSideways} className={styles.scroller}>
      <div ref={area.attach} className={styles.area}>
        <div className={styles.edge}>{header}</div>
        {rows.length > 0 ? (
          <div
            ref={table}
            style={{ '--columns-width': columnWidth(width) } as CSSProperties}
            className={styles.table}
          >
            <div ref={hideWhilePushed} className={styles.titles}>
              <div className={styles.first}>{corner}</div>
              {columns.map((column) => (
                <div key={column.key} style={{ width: columnWidth(column.width) }}>
                  {column.title}
                </div>
              ))}
            </div>
            {isOutdated && (
              <div className={styles.loading}>
                <PMLoadingWidget color="var(--color-blue)" />
              </div>
            )}
            <ReplacedItems isOutdated={isOutdated}>
              <WindowedList items={rows}>{children}</WindowedList>
            </ReplacedItems>
          </div>
        ) : (
          <div className={styles.placeholder}>{placeholder}</div>
        )}
        <div className={styles.edge}>{footer}</div>
      </div>
    </div>
  )
}

interface TableRowProps {
  title: ReactNode
  /** One for each column, as wide as it. */
  children: ReactNode
}

export const TableRow = ({ title, children }: TableRowProps) => (
  <div className={styles.row}>
    <div className={styles.first}>{title}</div>
    {children}
  </div>
)
