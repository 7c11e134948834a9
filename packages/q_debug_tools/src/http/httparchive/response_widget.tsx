/*
 * Shows the reply as headers and a body, below the failure and the applied rule if there are any.
 * The body text is chosen first, the delivered one or the server's own, and then parsed. The
 * result decides the layout: a parsed value goes to `JsonView`, other text follows the headers in
 * the same block.
 */
import { useMemo, useState } from 'react'
import { stripValue } from '#packages/q_debug_tools/src/http/httparchive/archive_texts.ts'
import {
  decodeBody,
  deliveredText,
  type HttpArchive,
} from '#packages/q_debug_tools/src/http/httparchive/http_archive.ts'
import styles from '#packages/q_debug_tools/src/http/httparchive/http_archive_detail.module.css'
import { JsonView } from '#packages/q_debug_tools/src/http/httparchive/json_view.tsx'
import { RuleNote } from '#packages/q_debug_tools/src/http/httparchive/rule_note.tsx'
import { parsedJson, toJson } from '#packages/q_debug_tools/src/http/json_text.ts'
import { copyText } from '#packages/q_debug_tools/src/widgets/copy_text.ts'
import { useGestures } from '#toolkit/gestures.ts'

/** The headers of a reply and its body, which is shown as a tree if it is JSON. */
export function ResponseWidget({ archive }: { readonly archive: HttpArchive }) {
  const [expandAll, setExpandAll] = useState(false)
  const [fontSize, setFontSize] = useState(14)
  // Matters only if a rule replaced the response; otherwise both choices decode the same bytes,
  // and the checkbox is not shown.
  const [isOriginal, setOriginal] = useState(false)
  // The placeholder stands in only for null, as for bytes that are not UTF-8; an empty body stays
  // empty. Parsing gets the text itself, not the placeholder, while the copy button takes `body`.
  // Below, `json` is compared with undefined, so values such as 0 or false still count as JSON.
  const { body, json } = useMemo(() => {
    const text = isOriginal ? decodeBody(archive.responseBody) : deliveredText(archive)
    return { body: text ?? '>>>preview not support<<<', json: parsedJson(text) }
  }, [archive, isOriginal])
  // Takes horizontal drags, which would otherwise also turn the page.
  const slide = useGestures({ pan: { axis: 'x', atOnce: true } })
  // Ends with an empty line, which separates the headers from a plain body in the same block.
  const headers = `headers: \n${toJson(stripValue(archive.responseHeaders))}\n\n`
  return (
    <div className={styles.view}>
      {archive.failure && <p className={styles.failure}>{archive.failure}</p>}
      {archive.hookConfig && <RuleNote applied={archive.hookConfig} />}
      {archive.hookConfig?.modifyResponse && (
        <div className={styles.controls}>
          <label>
            显示服务器原来的响应
            <input
              type="checkbox"
              checked={isOriginal}
              onChange={({ target }) => setOriginal(target.checked)}
            />
          </label>
        </div>
      )}
      <div className={styles.controls}>
        <button type="button" onClick={() => copyText(body, 'copy success')}>
          copy json
        </button>
        <label>
          {expandAll ? 'shrink all' : 'expand all'}
          <input
            type="checkbox"
            checked={expandAll}
            onChange={({ target }) => setExpandAll(target.checked)}
          />
        </label>
        <input
          ref={slide}
          type="range"
          aria-label="font size"
          min={1}
          max={30}
          value={fontSize}
          onChange={({ target }) => setFontSize(target.valueAsNumber)}
        />
      </div>
      <pre className={styles.text} style={{ fontSize }}>
        {json === undefined ? headers + body : headers}
      </pre>
      {json !== undefined && <JsonView data={json} expandAll={expandAll} fontSize={fontSize} />}
    </div>
  )
}
