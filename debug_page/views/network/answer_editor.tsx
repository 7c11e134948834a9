import { useMemo, useState } from 'react'
import { formatJson, tryParse } from '#debug_page/connection/json.ts'
import { Button } from '#debug_page/parts/button.tsx'
import layout from '#debug_page/parts/layout.module.css'
import { tell } from '#debug_page/parts/notices.tsx'
import { TextEditor } from '#debug_page/parts/text_editor.tsx'
import { answerDrafts, answerWith } from '#debug_page/views/network/answer.ts'
import styles from '#debug_page/views/network/answer_editor.module.css'
import type { Capture } from '#packages/q_debug_tools/contract.ts'

interface AnswerEditorProps {
  readonly capture: Capture
  readonly first: string
  readonly onClose: () => void
}

export function AnswerEditor({ capture, first, onClose }: AnswerEditorProps) {
  const wasJson = useMemo(() => tryParse(first) !== undefined, [first])
  const [text, setText] = useState(
    () => answerDrafts.get(capture.uuid) ?? (wasJson ? formatJson(tryParse(first)) : first),
  )
  const isBroken = useMemo(() => wasJson && tryParse(text) === undefined, [wasJson, text])
  const change = (changed: string) => {
    answerDrafts.set(capture.uuid, changed)
    setText(changed)
  }
  const close = () => {
    answerDrafts.delete(capture.uuid)
    onClose()
  }
  const answer = async () => {
    if (!(await answerWith(capture, text))) return
    tell('从下一次请求起，应用会收到这段内容')
    close()
  }
  return (
    <div className={layout.column}>
      <TextEditor label="应答的内容" text={text} onChange={change} />
      <div className={styles.foot}>
        <span className={isBroken ? styles.broken : layout.quiet}>
          {isBroken ? '不是完整的 JSON' : '网址相同的请求都会得到它，直到关掉'}
        </span>
        <span className={layout.space} />
        <Button onPress={close}>取消</Button>
        <Button kind="primary" onPress={answer}>
          应答
        </Button>
      </div>
    </div>
  )
}
