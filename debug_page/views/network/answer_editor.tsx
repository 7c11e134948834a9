import { useMemo, useState } from 'react'
import { formatJson, tryParse } from '#debug_page/connection/json.ts'
import { Button } from '#debug_page/parts/button.tsx'
import layout from '#debug_page/parts/layout.module.css'
import { tell } from '#debug_page/parts/notices.tsx'
import { answerWith } from '#debug_page/views/network/answer.ts'
import styles from '#debug_page/views/network/answer_editor.module.css'
import type { Capture } from '#debug_page/views/network/captures.ts'

interface AnswerEditorProps {
  readonly capture: Capture
  readonly first: string
  readonly onClose: () => void
}

export function AnswerEditor({ capture, first, onClose }: AnswerEditorProps) {
  const wasJson = useMemo(() => tryParse(first) !== undefined, [first])
  const [text, setText] = useState(() => (wasJson ? formatJson(tryParse(first)) : first))
  const isBroken = useMemo(() => wasJson && tryParse(text) === undefined, [wasJson, text])
  const answer = async () => {
    if (!(await answerWith(capture, text))) return
    tell('从下一次请求起，应用会收到这段内容')
    onClose()
  }
  return (
    <div className={layout.column}>
      <textarea
        className={styles.field}
        aria-label="应答的内容"
        spellCheck={false}
        value={text}
        onChange={({ target }) => setText(target.value)}
        // biome-ignore lint/a11y/noAutofocus: the tester has just asked for it
        autoFocus
      />
      <div className={styles.foot}>
        <span className={isBroken ? styles.broken : layout.quiet}>
          {isBroken ? '不是完整的 JSON' : '网址相同的请求都会得到它，直到关掉'}
        </span>
        <span className={layout.space} />
        <Button onPress={onClose}>取消</Button>
        <Button kind="primary" onPress={answer}>
          应答
        </Button>
      </div>
    </div>
  )
}
