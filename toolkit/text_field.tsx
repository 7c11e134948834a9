/**
 * Text fields that hold what their rule allows. An input method (IME), as for Chinese, may write
 * what it likes until its composition ends: only then is the edit validated. The caret stays where
 * the edit was. Both fields come without any look of their own.
 */

import { type ChangeEvent, type ComponentProps, type CompositionEvent, useRef } from 'react'
import styles from '#toolkit/text_field.module.css'
import type { TextRule } from '#toolkit/text_rules.ts'

interface GuardedText {
  value: string
  /** Called while an input method composes, too. */
  onChanged: (text: string) => void
  /** Called after every edit, but not while an input method composes. */
  onSettled?: ((text: string) => void) | undefined
  rule?: TextRule | undefined
}

type Field = HTMLInputElement | HTMLTextAreaElement
type Attributes<Name extends 'input' | 'textarea'> = Omit<
  ComponentProps<Name>,
  // The attribute `maxLength` would cut a composition before it has ended.
  'value' | 'onChange' | 'maxLength' | 'onCompositionStart' | 'onCompositionEnd'
>

/**
 * Puts the caret at the end of the text; browsers put it at the start. For a field that is about to
 * get its first focus.
 */
export function putCaretAtEnd(field: Field | null): void {
  field?.setSelectionRange(field.value.length, field.value.length)
}

/** One line. */
export function TextField({
  value,
  onChanged,
  onSettled,
  rule,
  className = '',
  ...attributes
}: GuardedText & Attributes<'input'>) {
  return (
    <input
      type="text"
      {...attributes}
      {...useGuard({ value, onChanged, onSettled, rule })}
      className={`${styles.field} ${className}`}
    />
  )
}

/** Several lines. Grows with its text up to so many, and scrolls from there on. */
export function TextArea({
  value,
  onChanged,
  onSettled,
  rule,
  maxLines,
  className = '',
  style,
  ...attributes
}: GuardedText & Attributes<'textarea'> & { maxLines?: number }) {
  return (
    <textarea
      rows={1}
      {...attributes}
      {...useGuard({ value, onChanged, onSettled, rule })}
      className={`${styles.field} ${styles.area} ${className}`}
      style={{ maxHeight: maxLines && `${maxLines}lh`, ...style }}
    />
  )
}

function useGuard({ value, onChanged, onSettled, rule = (_, edited) => edited }: GuardedText) {
  const beforeComposition = useRef('')

  function finishEdit(field: Field, before: string) {
    const edited = field.value
    const text = rule(before, edited)
    if (text !== edited) {
      const caret = field.selectionEnd ?? edited.length
      const behindCaret = edited.slice(caret)
      const position = text.endsWith(behindCaret) ? text.length - behindCaret.length : caret
      // React would move the caret to the end.
      field.value = text
      field.setSelectionRange(position, position)
    }
    if (text !== value) onChanged(text)
    onSettled?.(text)
  }

  return {
    value,
    onChange: ({ currentTarget, nativeEvent }: ChangeEvent<Field>) => {
      if ((nativeEvent as InputEvent).isComposing) onChanged(currentTarget.value)
      else finishEdit(currentTarget, value)
    },
    onCompositionStart: () => {
      beforeComposition.current = value
    },
    onCompositionEnd: ({ currentTarget }: CompositionEvent<Field>) =>
      finishEdit(currentTarget, beforeComposition.current),
  }
}
