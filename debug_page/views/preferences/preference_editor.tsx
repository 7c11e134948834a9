/*
 * Edits one stored setting, or creates one, in a dialog. The three parts of the setting are copied
 * into local state on mount and sent together on saving. The type decides the form: a choice for
 * bool, a text field for the other editable types, and a text that can only be read for the rest.
 */
import { useState } from 'react'
import { post } from '#debug_page/connection/calls.ts'
import { Button } from '#debug_page/parts/button.tsx'
import { Dialog } from '#debug_page/parts/dialog.tsx'
import layout from '#debug_page/parts/layout.module.css'
import { tell } from '#debug_page/parts/notices.tsx'
import { preferenceText } from '#debug_page/views/preferences/preference.ts'
import styles from '#debug_page/views/preferences/preference_editor.module.css'
import type { Preference } from '#packages/q_debug_tools/contract.ts'

interface PreferenceEditorProps {
  /** An empty key stands for a new setting. */
  readonly preference: Preference
  readonly onClose: () => void
  readonly onSaved: () => Promise<void>
}

/**
 * The types that can be saved. With another type the list of choices shrinks to that type, the
 * text is locked and the save button is missing.
 */
const types = ['String', 'bool', 'int', 'double']

export function PreferenceEditor({ preference, onClose, onSaved }: PreferenceEditorProps) {
  // Derived from the prop and not from the typed key, since the key field would otherwise vanish
  // after its first character.
  const isNew = !preference.key
  const [key, setKey] = useState(preference.key)
  // The value is held as text whatever its type, and is sent as text with the type's name beside
  // it.
  const [value, setValue] = useState(() => preferenceText(preference))
  const [valueType, setType] = useState(preference.valueType)
  const canSave = types.includes(valueType)
  const save = async () => {
    await post('/api/sp/commit', { key, value, valueType })
    tell('已保存')
    // The dialog closes before the list is loaded again, so the tester does not wait for it. If
    // the post fails, this line is not reached and the dialog keeps the entered text.
    onClose()
    await onSaved()
  }
  return (
    <Dialog title={isNew ? '新建设置' : key} onClose={onClose}>
      <div className={styles.editor}>
        {isNew && (
          <input
            aria-label="键"
            placeholder="键"
            value={key}
            onChange={({ target }) => setKey(target.value)}
          />
        )}
        <select
          aria-label="类型"
          value={valueType}
          disabled={!isNew}
          onChange={({ target }) => setType(target.value)}
        >
          {(canSave ? types : [valueType]).map((type) => (
            <option key={type}>{type}</option>
          ))}
        </select>
        {valueType === 'bool' ? (
          <select
            aria-label="值"
            value={value === 'true' ? 'true' : 'false'}
            onChange={({ target }) => setValue(target.value)}
          >
            <option>true</option>
            <option>false</option>
          </select>
        ) : (
          <textarea
            aria-label="值"
            rows={10}
            readOnly={!canSave}
            value={value}
            onChange={({ target }) => setValue(target.value)}
          />
        )}
        <div className={styles.foot}>
          {!canSave && <span className={layout.quiet}>文字列表只能查看</span>}
          <span className={layout.space} />
          <Button onPress={onClose}>取消</Button>
          {canSave && (
            <Button kind="primary" isDisabled={!key} onPress={save}>
              保存
            </Button>
          )}
        </div>
      </div>
    </Dialog>
  )
}
