/** A line of text to fill in, without a frame and with a button that clears it. */

import { type ComponentProps, useRef } from 'react'
import styles from '#app/pages/mine/login/modified_text_field.module.css'

interface ModifiedTextFieldProps
  extends Omit<ComponentProps<'input'>, 'value' | 'onChange' | 'maxLength'> {
  value: string
  onChanged: (text: string) => void
  placeholder: string
  /** An edit that leads to any other text is undone. */
  accepts?: (text: string) => boolean
  /** Cuts what has been accepted, unlike the attribute, which cuts before anybody has seen it. */
  maxLength?: number
}

export function ModifiedTextField({
  value,
  onChanged,
  accepts = () => true,
  maxLength = Number.POSITIVE_INFINITY,
  ...attributes
}: ModifiedTextFieldProps) {
  const textBeforeComposition = useRef('')

  const limit = (before: string, after: string) => {
    if (!accepts(after)) return before
    if (after.length > maxLength && before.length === maxLength) return before
    return after.slice(0, maxLength)
  }

  function finishEdit(field: HTMLInputElement, before: string) {
    const { value: typed, selectionEnd } = field
    const text = limit(before, typed)
    if (text !== typed) {
      const caret = selectionEnd ?? typed.length
      // An undone edit leaves as much behind the caret as there was.
      const position = text === before ? before.length - (typed.length - caret) : caret
      // Left to React, the caret would jump to the end.
      field.value = text
      field.setSelectionRange(position, position)
    }
    onChanged(text)
  }

  return (
    <div className={styles.field}>
      <input
        type="text"
        {...attributes}
        value={value}
        onChange={({ currentTarget, nativeEvent }) => {
          // What an input method composes is judged when it is finished.
          if ((nativeEvent as InputEvent).isComposing) onChanged(currentTarget.value)
          else finishEdit(currentTarget, value)
        }}
        onCompositionStart={() => {
          textBeforeComposition.current = value
        }}
        onCompositionEnd={({ currentTarget }) =>
          finishEdit(currentTarget, textBeforeComposition.current)
        }
      />
      <button
        type="button"
        aria-label="清除"
        tabIndex={-1}
        // The field keeps the focus.
        onMouseDown={(event) => event.preventDefault()}
        onClick={() => onChanged('')}
      >
        <svg viewBox="0 0 18 18" aria-hidden>
          <circle cx="9" cy="9" r="8" />
          <path d="m6.2 6.2 5.6 5.6m0-5.6-5.6 5.6" />
        </svg>
      </button>
    </div>
  )
}
