/*
 * Shows a JSON value as a foldable list of rows. The state is the set of closed paths, from which
 * `jsonRows` derives the rows to list; selecting a bracket row changes that set and so leads to
 * new rows. The rows hold no state themselves, so the windowed list can drop and recreate them
 * while scrolling.
 */
import { useMemo, useState } from 'react'
import { formatJson } from '#debug_page/connection/json.ts'
import { Icon } from '#debug_page/parts/icon.tsx'
import { type JsonRow, jsonRows } from '#debug_page/parts/json_rows.ts'
import styles from '#debug_page/parts/json_tree.module.css'
import { copyText } from '#debug_page/parts/notices.tsx'
import { WindowedList } from '#debug_page/parts/windowed_list.tsx'

/**
 * Kept outside the component so that it stays the same function: the list restores its scroll
 * position whenever `keyOf` changes.
 */
const pathOf = ({ path }: JsonRow) => path

/**
 * A tree of a JSON value. Lists and objects can be closed; a double click copies the value of a
 * row.
 */
export function JsonTree({ data }: { data: unknown }) {
  // Holds paths, not values, so the same places stay closed when new data arrives. Empty at first:
  // everything is open.
  const [closed, setClosed] = useState<ReadonlySet<string>>(new Set())
  const [selected, setSelected] = useState<string | null>(null)
  const rows = useMemo(() => jsonRows(data, closed), [data, closed])

  const select = ({ path, isOpen }: JsonRow) => {
    setSelected(path)
    // Plain values, empty lists and closing brackets can be selected but have nothing to fold.
    if (isOpen === null) return
    const next = new Set(closed)
    // `delete` returns false if the path was not in the set, which means that the row was open and
    // has to be closed. The set is a copy, since `useMemo` notices only a new object.
    if (!next.delete(path)) next.add(path)
    setClosed(next)
  }
  return (
    <WindowedList
      label="JSON"
      items={rows}
      rowHeight={20}
      keyOf={pathOf}
      selected={selected}
      onSelect={select}
      row={(row) => <Row row={row} />}
    />
  )
}

function Row({ row }: { row: JsonRow }) {
  const { depth, name, text, kind, isOpen, value } = row
  // A string is copied without the quotes and escapes that its row shows.
  const copy = () => copyText(typeof value === 'string' ? value : formatJson(value))
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: a shortcut; the text can be selected, too
    <div className={styles.row} style={{ paddingLeft: depth * 16 + 4 }} onDoubleClick={copy}>
      <span className={styles.arrow}>
        {isOpen !== null && <Icon name={isOpen ? 'chevronDown' : 'chevronRight'} />}
      </span>
      {name !== null && <span className={styles.name}>{name}: </span>}
      <span className={styles[kind]} title={text.length > 60 ? text.slice(0, 2_000) : undefined}>
        {text.slice(0, 1_000)}
      </span>
    </div>
  )
}
