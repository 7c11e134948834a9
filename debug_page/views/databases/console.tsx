/*
 * Sends SQL typed by the user to one database file and shows what came back. The text starts as a
 * query for the chosen table, and a single run function serves both the button and the keyboard
 * shortcut. The reply is drawn in two parts: a message for each executed statement, then a grid
 * for each set of rows.
 */
import { useState } from 'react'
import { Button } from '#debug_page/parts/button.tsx'
import { attempt } from '#debug_page/parts/notices.tsx'
import styles from '#debug_page/views/databases/console.module.css'
import { execute, type TablePlace } from '#debug_page/views/databases/database_calls.ts'
import { RowGrid } from '#debug_page/views/databases/row_grid.tsx'
import type { ExecResult } from '#packages/q_debug_tools/contract.ts'

/** The SQL console for a database file. */
export function Console({ place: { file, table } }: { place: TablePlace }) {
  // Doubled quotes keep the name one SQL identifier: a"b becomes "a""b". This is only the initial
  // state, so a later render with another table leaves the typed text alone.
  const [sql, setSql] = useState(`SELECT * FROM "${table.replaceAll('"', '""')}" LIMIT 20;`)
  const [result, setResult] = useState<ExecResult | null>(null)
  const [isRunning, setRunning] = useState(false)
  const run = async () => {
    // The shortcut does not go through the button, so pressing it again during a run would
    // otherwise send the SQL twice.
    if (isRunning) return
    setRunning(true)
    // The old result must not be taken for the new one.
    setResult(null)
    try {
      // If execute rejects, the result stays null and the error goes on to the caller; the finally
      // block still makes the console usable again.
      setResult(await execute(file, sql))
    } finally {
      setRunning(false)
    }
  }
  return (
    <>
      <div className={styles.input}>
        <textarea
          aria-label="SQL"
          rows={5}
          spellCheck={false}
          value={sql}
          onChange={({ target }) => setSql(target.value)}
          onKeyDown={(event) => {
            if (event.key === 'Enter' && (event.ctrlKey || event.metaKey)) void attempt(run)
          }}
        />
        <Button kind="primary" icon="play" label="Ctrl + Enter" onPress={run}>
          运行
        </Button>
      </div>
      <div className={styles.results}>
        {isRunning && <p>正在运行…</p>}
        {result?.sqlResult.map(({ sql, message, isFailure }, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: statements may repeat
          <p key={index}>
            <code>{sql.trim()}</code>
            <span className={isFailure ? styles.failure : styles.success}>{message}</span>
          </p>
        ))}
        {result?.dataResult.map((rows, index) => (
          <RowGrid
            // biome-ignore lint/suspicious/noArrayIndexKey: results have no name
            key={index}
            columns={Object.keys(rows[0] ?? { 没有结果: '' })}
            rows={rows}
          />
        ))}
      </div>
    </>
  )
}
