/*
 * Draws rows as a table with one column per given name. The caller owns the selection: a pressed
 * cell reports its row index and column through onSelect, and the highlight comes back through
 * selected. Without onSelect the same grid is plain text, which is how the console shows its
 * results.
 */
import { cellText } from '#debug_page/views/databases/database_calls.ts'
import styles from '#debug_page/views/databases/row_grid.module.css'
import type { DbCell, DbRow } from '#packages/q_debug_tools/contract.ts'

interface RowGridProps {
  /**
   * The names look up the cells in each row and also serve as React keys, so they must be
   * distinct.
   */
  readonly columns: readonly string[]
  /**
   * Runs parallel to columns: types[0] stands beside columns[0] in the head.
   */
  readonly types?: readonly string[]
  readonly rows: readonly DbRow[]
  /**
   * The row is an index into rows, not a key of the database, so it loses its meaning when the
   * rows are replaced.
   */
  readonly selected?: { readonly row: number; readonly column: string } | null
  readonly onSelect?: (cell: { row: number; column: string }) => void
}

export function RowGrid({ columns, types, rows, selected, onSelect }: RowGridProps) {
  return (
    <div className={styles.scroller}>
      <table className={styles.grid}>
        <thead>
          <tr>
            {columns.map((column, index) => (
              <th key={column}>
                {column} <small>{types?.[index]}</small>
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {rows.map((row, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: rows may have no key of their own
            <tr key={index} aria-selected={selected?.row === index}>
              {columns.map((column) => (
                <td key={column}>
                  <CellButton
                    cell={row[column]}
                    isSelected={selected?.row === index && selected.column === column}
                    onPress={onSelect && (() => onSelect({ row: index, column }))}
                  />
                </td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  )
}

interface CellButtonProps {
  readonly cell: DbCell | undefined
  readonly isSelected: boolean
  readonly onPress: (() => void) | undefined
}

function CellButton({ cell, isSelected, onPress }: CellButtonProps) {
  // Cuts only what is drawn; the caller still holds the whole value in its rows.
  const text = cellText(cell).slice(0, 200)
  // Since typeof null is 'object', this covers NULL and BLOB cells, and missing ones through the
  // second test. The style sets them apart from a text that happens to read "NULL".
  const isPlain = typeof cell === 'object' || cell === undefined
  if (!onPress) return <span className={isPlain ? styles.other : undefined}>{text}</span>
  return (
    <button
      type="button"
      aria-pressed={isSelected}
      className={isPlain ? styles.other : undefined}
      onClick={onPress}
    >
      {text || ' '}
    </button>
  )
}
