/** What most pages of tools are made of: a list of titled rows. */

import type { ReactNode } from 'react'
import { copyText } from '#packages/q_debug_tools/src/widgets/copy_text.ts'
import styles from '#packages/q_debug_tools/src/widgets/simple_list.module.css'
import { Switch } from '#packages/q_debug_tools/src/widgets/switch.tsx'
import {
  type InputType,
  showInputDialog,
} from '#packages/q_debug_tools/src/widgets/tool_dialogs.tsx'
import { ToolIcon } from '#packages/q_debug_tools/src/widgets/tool_icon.tsx'
import { useGestures } from '#toolkit/gestures.ts'
import { type Notifier, useNotifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** Fills its page and scrolls. Its rows are divided by hairlines. */
export const SimpleList = ({ children }: { children: ReactNode }) => (
  <div className={styles.list}>{children}</div>
)

interface InfoProps {
  readonly title: string
  readonly value: string | null
}

/** A double tap copies the value. */
export function SimpleListInfoWidget({ title, value }: InfoProps) {
  const text = value ?? ''
  const copy = () => copyText(text, `已复制到剪切板\n\n${text}`)
  return (
    <div ref={useGestures({ onDoubleTap: copy })} className={styles.row}>
      <span className={styles.title}>{title}</span>
      <span className={styles.value}>{text}</span>
    </div>
  )
}

interface ToggleProps {
  readonly title: string
  readonly value: Notifier<boolean>
  /** Stores the new state into `value`. */
  readonly onChanged: (isOn: boolean) => void
}

export const SimpleListToggleWidget = ({ title, value, onChanged }: ToggleProps) => (
  <div className={styles.row}>
    <span className={styles.title}>{title}</span>
    <Switch label={title} isOn={useNotifier(value)} onChanged={onChanged} />
  </div>
)

interface SelectProps {
  readonly title: string
  readonly names: readonly string[]
  readonly selectedIndex: number
  readonly onSelected: (index: number) => void
}

export const SimpleListSelectWidget = ({
  title,
  names,
  selectedIndex,
  onSelected,
}: SelectProps) => (
  <label className={styles.row}>
    <span className={styles.title}>{title}</span>
    <select value={selectedIndex} onChange={({ target }) => onSelected(Number(target.value))}>
      {names.map((name, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the position is what is chosen.
        <option key={index} value={index}>
          {name}
        </option>
      ))}
    </select>
  </label>
)

interface InputProps {
  readonly title: string
  readonly value: string | null
  /** Also told when the tester confirms the text as it was. */
  readonly onChanged: (text: string) => void
  readonly inputType?: InputType
  readonly editable?: boolean
}

export function SimpleListInputWidget({
  title,
  value,
  onChanged,
  inputType = 'text',
  editable = true,
}: InputProps) {
  async function edit() {
    const text = await showInputDialog(title, value ?? '', inputType)
    if (text !== null) onChanged(text)
  }
  return (
    <div className={styles.row} data-fixed={!editable || undefined}>
      <span className={styles.title}>{title}</span>
      <span className={styles.value}>{value}</span>
      {editable && (
        <button
          type="button"
          className={styles.edit}
          aria-label={`编辑 ${title}`}
          onClick={() => unawaited(edit(), `editing ${title}`)}
        >
          <ToolIcon name="edit" />
        </button>
      )}
    </div>
  )
}
