/*
 * Decides how a text is displayed: a parsed list or object gets a choice between a tree and
 * formatted text, and everything else appears unchanged.
 */
import { useMemo, useState } from 'react'
import { formatJson, tryParse } from '#debug_page/connection/json.ts'
import { JsonTree } from '#debug_page/parts/json_tree.tsx'
import { Segments } from '#debug_page/parts/segments.tsx'
import styles from '#debug_page/parts/text_view.module.css'

const looks = ['树形', '文本'] as const

/** Shows a text. JSON is shown as a tree or as formatted text, which the browser can search. */
export function TextView({ text }: { text: string }) {
  // Memoised so that the tree receives the same object until the text changes, and need not
  // compute its rows again.
  const json = useMemo(() => tryParse(text), [text])
  const [look, setLook] = useState<(typeof looks)[number]>('树形')
  // A lone number or string such as `42` is valid JSON, too, but has nothing to fold.
  if (typeof json !== 'object' || json === null) return <pre className={styles.text}>{text}</pre>
  return (
    <div className={styles.view}>
      <div className={styles.looks}>
        <Segments label="显示方式" choices={looks} chosen={look} onChoose={setLook} />
      </div>
      {look === '树形' ? (
        <JsonTree data={json} />
      ) : (
        <pre className={styles.text}>{formatJson(json)}</pre>
      )}
    </div>
  )
}
