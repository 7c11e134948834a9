/*
 * Edits one rule as a local draft and stores it only when the save button is pressed. The pattern
 * field and the four effects all write through the same merging function, and the id that comes
 * back from saving goes to the parent.
 */
import { useState } from 'react'
import { Button } from '#debug_page/parts/button.tsx'
import { tell } from '#debug_page/parts/notices.tsx'
import { type Rule, saveRule } from '#debug_page/views/network/captures.ts'
import styles from '#debug_page/views/network/rule_editor.module.css'

interface RuleEditorProps {
  /** Undefined for a new rule. */
  readonly rule: Rule | undefined
  readonly onSaved: (id: number) => void
}

/**
 * Each entry pairs the switch of an effect with the field that holds its text. Unticking changes
 * only the switch, so the text stays in the draft and reappears when the box is ticked again.
 */
const effects = [
  { flag: 'modifyRequest', text: 'modifyRequestBody', title: '改写请求的正文' },
  { flag: 'modifyResponse', text: 'modifyResponseBody', title: '改写响应的正文' },
  { flag: 'mapRemote', text: 'mapRemoteUrl', title: '转到别的网址' },
  { flag: 'mapLocal', text: 'mapLocalBody', title: '不问服务器，由手机应答' },
] as const

export function RuleEditor({ rule, onSaved }: RuleEditorProps) {
  // The prop is read only on mount, so later changes of the rule do not reach the draft.
  const [draft, setDraft] = useState<Partial<Rule>>(rule ?? { enable: true, uriPattern: '' })
  // Merges into the draft of the current render, so fields that change together must be passed in
  // one call.
  const change = (changes: Partial<Rule>) => setDraft({ ...draft, ...changes })
  // If saving fails, neither the callback nor the notice runs, and the draft stays as it was.
  const save = async () => {
    // The switch is not part of the draft, and may have changed since.
    onSaved(await saveRule(rule ? { ...draft, enable: rule.enable } : draft))
    tell('已保存')
  }
  return (
    <div className={styles.editor}>
      <label className={styles.field}>
        <span>网址（* 代表一段路径里的任意内容，** 代表任意内容）</span>
        <input
          value={draft.uriPattern ?? ''}
          placeholder="https://api.plumo.example/**"
          spellCheck={false}
          onChange={({ target }) => change({ uriPattern: target.value })}
        />
      </label>
      {effects.map(({ flag, text, title }) => (
        <div key={flag} className={styles.effect}>
          <label>
            <input
              type="checkbox"
              checked={draft[flag] ?? false}
              onChange={({ target }) => change({ [flag]: target.checked })}
            />
            {title}
          </label>
          {draft[flag] && (
            <textarea
              aria-label={title}
              rows={text === 'mapRemoteUrl' ? 1 : 10}
              spellCheck={false}
              value={draft[text] ?? ''}
              onChange={({ target }) => change({ [text]: target.value })}
            />
          )}
        </div>
      ))}
      <div>
        <Button kind="primary" isDisabled={!draft.uriPattern} onPress={save}>
          保存
        </Button>
      </div>
    </div>
  )
}
