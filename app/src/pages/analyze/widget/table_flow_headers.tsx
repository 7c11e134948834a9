/**
 * A table that scrolls both ways, under its titles and beside its first column. All of it lies on one
 * scroller, so that titles and columns cannot part, and only the rows near the screen exist.
 */

import type { CSSProperties, ReactNode } from 'react'
import { hideWhilePushed } from '#app/pages/analyze/widget/hide_while_pushed.ts'
import styles from '#app/pages/analyze/widget/table_flow_headers.module.css'
import type { RefreshArea } from '#app/widgets/qrefresh/refresh_area.ts'
import { dragSideways } from '#toolkit/drag_sideways.ts'
import { WindowedList } from '#toolkit/windowed_list.tsx'

export interface TableColumn {
  readonly key: string
  readonly width: number
  readonly title: ReactNode
}

interface FlowStickyHeadersTableProps<Row extends object> {
  area: RefreshArea
  /** It and the footer stand before and behind the table, and do not move sideways. */
  header: ReactNode
  footer: ReactNode
  /** Above the titles of the rows. */
  corner: ReactNode
  columns: readonly TableColumn[]
  rows: readonly Row[]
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
  children,
  placeholder,
}: FlowStickyHeadersTableProps<Row>) {
  const width = columns.reduce((sum, column) => sum + column.width, 0)
  return (
    <div ref={dragSideways} className={styles.scroller}>
      <div ref={area.attach} className={styles.area}>
        <div className={styles.edge}>{header}</div>
        {rows.length > 0 ? (
          <div
            style={{ '--columns-width': `${width}px` } as CSSProperties}
            className={styles.table}
          >
            <div ref={hideWhilePushed} className={styles.titles}>
              <div className={styles.first}>{corner}</div>
              {columns.map((column) => (
                <div key={column.key} style={{ width: column.width }}>
                  {column.title}
                </div>
              ))}
            </div>
            <WindowedList items={rows}>{children}</WindowedList>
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
