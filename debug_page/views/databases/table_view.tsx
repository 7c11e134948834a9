/*
 * Shows one page of a table and, for the cell picked in it, a panel with its details. Two replies
 * feed the view: the table's info gives columns, key and row count, while the rows follow the page
 * number. The selection is just a position within the current page, so turning the page or
 * deleting a row clears it. After a change both replies are loaded again, because the count can
 * move along with the rows.
 */
import { useState } from 'react'
import { parseExactly } from '#debug_page/connection/json.ts'
import { useReply } from '#debug_page/connection/use_reply.ts'
import { Button } from '#debug_page/parts/button.tsx'
import { confirmed } from '#debug_page/parts/dialog.tsx'
import { Loaded } from '#debug_page/parts/empty.tsx'
import layout from '#debug_page/parts/layout.module.css'
import { CellDetail } from '#debug_page/views/databases/cell_detail.tsx'
import {
  deleteRow,
  infoPath,
  rowsPath,
  rowsPerPage,
  type TablePlace,
} from '#debug_page/views/databases/database_calls.ts'
import { RowGrid } from '#debug_page/views/databases/row_grid.tsx'
import type { DbRow, TableInfo } from '#packages/q_debug_tools/contract.ts'

/** The rows of a table, in pages. */
export function TableView({ place }: { place: TablePlace }) {
  const [page, setPage] = useState(0)
  const [selected, setSelected] = useState<{ row: number; column: string } | null>(null)
  const info = useReply<TableInfo>(infoPath(place))
  // The page is part of the path, so turning it asks for other rows while the info keeps its path.
  const rows = useReply<readonly DbRow[]>(rowsPath(place, page), parseExactly)
  const reload = async () => {
    await Promise.all([info.reload(), rows.reload()])
  }
  // As in SQLite's table_info, a column outside the key has pk 0 and a key of two columns numbers
  // them 1 and 2. Such a key gives two entries here, so pk below is undefined.
  const keys = info.data?.columns.filter(({ pk }) => pk > 0) ?? []
  // Rows are identified by a single column, so tables with another kind of key cannot be edited.
  const pk = keys.length === 1 ? keys[0]?.name : undefined
  // Undefined while no rows are there, or if a reload leaves fewer rows than the selected index;
  // the detail panel is then not drawn.
  const row = selected && rows.data?.[selected.row]
  // Row 3 of the next page is a different row, so the selection must not be carried over.
  const turn = (next: number) => {
    setSelected(null)
    setPage(next)
  }
  const remove = async (doomed: DbRow) => {
    // Without a single key and a value for it, the request could not name one row.
    if (pk === undefined || doomed[pk] === undefined) return
    if (!(await confirmed('删除这一行？', '删除', `${pk} = ${doomed[pk]}`))) return
    // If this rejects, the steps below are skipped, and the row stays selected.
    await deleteRow(place, pk, doomed[pk])
    setSelected(null)
    await reload()
  }
  // Stays 0 until the info arrives, which shows page 1 / 1 and disables the next button. With 250
  // rows there are 3 pages, and on the last one 3 * 100 >= 250 stops further turning.
  const total = info.data?.count ?? 0
  return (
    <>
      <Loaded reply={info}>
        {({ columns }) => (
          <Loaded reply={rows}>
            {(all) => (
              <RowGrid
                columns={columns.map(({ name }) => name)}
                types={columns.map(({ type }) => type)}
                rows={all}
                selected={selected}
                onSelect={setSelected}
              />
            )}
          </Loaded>
        )}
      </Loaded>
      {selected && row && (
        <CellDetail
          key={`${page} ${selected.row} ${selected.column}`}
          place={place}
          row={row}
          column={selected.column}
          pk={pk}
          onChanged={reload}
          onDelete={() => remove(row)}
          onClose={() => setSelected(null)}
        />
      )}
      <div className={layout.bar}>
        <span className={layout.quiet}>
          {total} 行{pk === undefined && info.data && '；没有单一主键，只能查看'}
        </span>
        <span className={layout.space} />
        <Button icon="refresh" label="刷新" onPress={reload} />
        <Button isDisabled={page === 0} onPress={() => turn(page - 1)}>
          上一页
        </Button>
        <span>
          {page + 1} / {Math.max(1, Math.ceil(total / rowsPerPage))}
        </span>
        <Button isDisabled={(page + 1) * rowsPerPage >= total} onPress={() => turn(page + 1)}>
          下一页
        </Button>
      </div>
    </>
  )
}
