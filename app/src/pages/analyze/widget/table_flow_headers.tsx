/**
 * A table that scrolls in both directions, with fixed titles and a fixed first column. All parts
 * lie in one scroller, so that they always move together, and only rows near the screen are
 * rendered.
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

/** A width in pixels that grows with the phone's text size. */
export const columnWidth = (width: number) => `calc(${width} * var(--text-pixel))`

interface FlowStickyHeadersTableProps<Row extends object> {
  area: RefreshArea
  /** A view before the table, which does not scroll sideways. The footer is the same after it. */
  header: ReactNode
  footer: ReactNode
  /** The cell above the first column. */
  corner: ReactNode
  columns: readonly TableColumn[]
  rows: readonly Row[]
  /** Whether other rows are being loaded. Until they come, the old ones are dimmed. */
  isOutdated?: boolean
  /** Renders a `TableRow`. */
  children: (row: Row) => ReactNode
  /** Replaces the table while it has no rows. */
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
    // Scrolls to the beginning of the new rows.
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
  /** The cells, one for each column, in its width. */
  children: ReactNode
}

export const TableRow = ({ title, children }: TableRowProps) => (
  <div className={styles.row}>
    <div className={styles.first}>{title}</div>
    {children}
  </div>
)
