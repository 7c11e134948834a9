/** A list of titled rows, for the pages of tools. */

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

/** A scrolling list that fills its page, with lines between the rows. */
export const SimpleList = ({ children }: { children: ReactNode }) => (
  <div className={styles.list}>{children}</div>
)

interface InfoProps {
  readonly title: string
  /**
   * Null is shown, and copied, as an empty text.
   */
  readonly value: string | null
}

/** A row with a value, which a double tap copies. */
export function SimpleListInfoWidget({ title, value }: InfoProps) {
  const text = value ?? ''
  // The toast repeats the text below a blank line, so that the tester sees what was copied.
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
  /** Must store the new state into `value`. */
  readonly onChanged: (isOn: boolean) => void
}

/**
 * The switch follows the notifier and not the tap: a tap only calls `onChanged` with the opposite
 * state, and the row changes once that state is stored in `value`.
 */
export const SimpleListToggleWidget = ({ title, value, onChanged }: ToggleProps) => (
  <div className={styles.row}>
    <span className={styles.title}>{title}</span>
    <Switch label={title} isOn={useNotifier(value)} onChanged={onChanged} />
  </div>
)

interface SelectProps {
  readonly title: string
  readonly names: readonly string[]
  /**
   * The select is controlled and shows this index, so the owner has to render the row with the new
   * index after `onSelected`.
   */
  readonly selectedIndex: number
  readonly onSelected: (index: number) => void
}

/**
 * Each option carries its position as its value, so equal names remain distinct choices. The DOM
 * returns that value as text: choosing the third name gives "2", which becomes 2 for `onSelected`.
 */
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
  /** Called when the tester confirms the text, even if it has not changed. */
  readonly onChanged: (text: string) => void
  /**
   * Only a hint for the keyboard that appears. The text is not checked against it, so even with
   * "numeric" `onChanged` must cope with letters or an empty text.
   */
  readonly inputType?: InputType
  /**
   * If false, the row has no edit button but still shows its value.
   */
  readonly editable?: boolean
}

/**
 * Keeps no text of its own: after an edit the row shows the old value until its owner passes a new
 * one.
 */
export function SimpleListInputWidget({
  title,
  value,
  onChanged,
  inputType = 'text',
  editable = true,
}: InputProps) {
  async function edit() {
    const text = await showInputDialog(title, value ?? '', inputType)
    // Null means that the tester cancelled. An empty text is a valid answer that clears the value,
    // so a plain truth test would lose it.
    if (text !== null) onChanged(text)
  }
  // React would write a false data attribute as the text "false", which a selector for the
  // attribute's presence still matches; undefined leaves it out.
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
