/*
 * Lists the tables of the app's database files beside the rows or the SQL console of the chosen
 * table. A new connection number starts a scan, which finds the files, reads the tables of each
 * and stores both together. Picking a table sets the place from which both panes work; without a
 * place, the right side shows the state of the scan or a hint to choose. The choice between rows
 * and console is held here, so it survives a change of table.
 */
import { useEffect, useRef, useState } from 'react'
import { messageOf } from '#debug_page/connection/calls.ts'
import { live } from '#debug_page/connection/live.ts'
import { useValue } from '#debug_page/connection/value.ts'
import { Button } from '#debug_page/parts/button.tsx'
import { Empty, Loaded } from '#debug_page/parts/empty.tsx'
import { Icon } from '#debug_page/parts/icon.tsx'
import layout from '#debug_page/parts/layout.module.css'
import { attempt } from '#debug_page/parts/notices.tsx'
import { Segments } from '#debug_page/parts/segments.tsx'
import { Console } from '#debug_page/views/databases/console.tsx'
import {
  readTables,
  scanDatabases,
  type TablePlace,
} from '#debug_page/views/databases/database_calls.ts'
import styles from '#debug_page/views/databases/databases_view.module.css'
import { TableView } from '#debug_page/views/databases/table_view.tsx'
import type { DbFile } from '#packages/q_debug_tools/contract.ts'

interface Database {
  readonly file: DbFile
  readonly tables: readonly string[]
}

/**
 * The two panes have different keys on purpose. TableView is keyed by file and table, so another
 * table starts at its first page with nothing selected. Console is keyed by the file alone, so
 * typed SQL and its results outlive a change of table within the same file.
 */
export function DatabasesView() {
  const { count } = useValue(live)
  const [databases, setDatabases] = useState<readonly Database[] | null>(null)
  const [failure, setFailure] = useState<string | null>(null)
  // Null until a table is picked, and again after a reconnection.
  const [place, setPlace] = useState<TablePlace | null>(null)
  const [look, setLook] = useState<'数据' | '控制台'>('数据')

  /** The number of the connection in which the files were found. */
  const scanned = useRef(0)

  const scan = async () => {
    try {
      const files = await scanDatabases()
      // A broken file has no tables, and must not hide the others.
      const tables = await Promise.all(files.map((file) => readTables(file).catch(() => [])))
      // Promise.all keeps the order of its input, so tables[index] belongs to files[index] even if
      // the replies arrive in another order.
      setDatabases(files.map((file, index) => ({ file, tables: tables[index] ?? [] })))
      setFailure(null)
    } catch (error) {
      // The message is kept for the pane on the right, and the error is thrown again so that the
      // caller learns of it as well. A list from an earlier scan stays in place.
      setFailure(messageOf(error))
      throw error
    }
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: a restarted app must scan again
  useEffect(() => {
    // The ref starts at 0, so a count of 0 scans nothing. A change to 1 scans once, and running
    // the effect again with 1 stops here.
    if (count === scanned.current) return
    scanned.current = count
    // The place was picked from the files of the earlier connection, so it is dropped before the
    // new scan begins.
    setPlace(null)
    void attempt(scan)
  }, [count])

  return (
    <div className={layout.columns} style={{ height: '100%' }}>
      <nav className={styles.files} aria-label="数据库">
        <div className={styles.head}>
          <h2>数据库</h2>
          <Button kind="plain" icon="refresh" label="重新扫描" onPress={scan} />
        </div>
        {databases?.map(({ file, tables }) => (
          <section key={file.id} aria-label={file.alias}>
            <h3 title={file.path}>
              <Icon name="database" />
              <span className={layout.ellipsis}>{file.alias}</span>
            </h3>
            {tables.map((table) => (
              <button
                key={table}
                type="button"
                className={layout.ellipsis}
                aria-current={place?.file.id === file.id && place.table === table}
                onClick={() => setPlace({ file, table })}
              >
                {table}
              </button>
            ))}
          </section>
        ))}
      </nav>
      {place ? (
        <div className={layout.column}>
          <div className={layout.bar}>
            <b>{place.table}</b>
            <code className={`${layout.quiet} ${layout.ellipsis}`}>{place.file.path}</code>
            <span className={layout.space} />
            <Segments
              label="数据库的部分"
              choices={['数据', '控制台']}
              chosen={look}
              onChoose={setLook}
            />
          </div>
          {look === '数据' ? (
            <TableView key={`${place.file.id} ${place.table}`} place={place} />
          ) : (
            <Console key={place.file.id} place={place} />
          )}
        </div>
      ) : (
        <Loaded reply={{ data: databases, failure, reload: scan }}>
          {() => <Empty>选择一张表</Empty>}
        </Loaded>
      )}
    </div>
  )
}
