/*
 * Shows the request as one block of text with a button that copies it. The text is built once per
 * archive and used for both, so what is copied is exactly what is shown.
 */
import { useMemo } from 'react'
import { requestText } from '#packages/q_debug_tools/src/http/httparchive/archive_texts.ts'
import type { HttpArchive } from '#packages/q_debug_tools/src/http/httparchive/http_archive.ts'
import styles from '#packages/q_debug_tools/src/http/httparchive/http_archive_detail.module.css'
import { copyText } from '#packages/q_debug_tools/src/widgets/copy_text.ts'

export function RequestWidget({ archive }: { readonly archive: HttpArchive }) {
  const text = useMemo(() => requestText(archive), [archive])
  return (
    <div className={styles.view}>
      <div className={styles.controls}>
        <button type="button" onClick={() => copyText(text, 'copy success')}>
          copy all
        </button>
      </div>
      <pre className={styles.text}>{text}</pre>
    </div>
  )
}
