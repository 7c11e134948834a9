/** Keeps a text field from growing past a number of characters. */

import { type RefCallback, useCallback } from 'react'
import { stringLengthByRunes } from '#app/utils/string_tools.ts'

/**
 * For the `ref` of a text field. An edit that would make the text too long is refused as a whole.
 * What an input method composes, as for Chinese, is judged when it is finished.
 */
export function useLengthCheckWithEmoji(
  limit = 100,
): RefCallback<HTMLInputElement | HTMLTextAreaElement> {
  return useCallback(
    (field: HTMLInputElement | HTMLTextAreaElement) => {
      const listening = new AbortController()
      const { signal } = listening
      const read = () => ({
        text: field.value,
        start: field.selectionStart ?? 0,
        end: field.selectionEnd ?? 0,
      })
      let before = read()

      const refuse = (event: Event) => {
        const { data, inputType, isComposing } = event as InputEvent
        const added = inputType === 'insertLineBreak' ? '\n' : data
        if (!added || isComposing) return
        const { text, start, end } = read()
        const next = text.slice(0, start) + added + text.slice(end)
        if (stringLengthByRunes(next) > limit) event.preventDefault()
      }
      const undo = () => {
        if (stringLengthByRunes(field.value) <= limit) return
        field.setRangeText(before.text, 0, field.value.length)
        field.setSelectionRange(before.start, before.end)
        field.dispatchEvent(new InputEvent('input', { bubbles: true }))
      }
      field.addEventListener('beforeinput', refuse, { signal })
      field.addEventListener('compositionstart', () => (before = read()), { signal })
      field.addEventListener('compositionend', undo, { signal })
      return () => listening.abort()
    },
    [limit],
  )
}
