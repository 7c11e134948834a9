/*
 * Drives a real text area, limited to five characters, through typing, the clipboard and an input
 * method. Compositions go through the browser's debugging protocol, because plain key presses
 * would not raise composition events. After each step the field and the React state must agree, so
 * an undone edit has to reach `onChange` too.
 */
import { useState } from 'react'
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { expect, test } from 'vitest'
import { cdp, userEvent } from 'vitest/browser'
import { useLengthCheckWithEmoji } from '#app/utils/length_check_with_emoji_formatter.ts'

function Title() {
  const [title, setTitle] = useState('')
  return (
    <>
      <textarea
        ref={useLengthCheckWithEmoji(5)}
        value={title}
        onChange={(event) => setTitle(event.target.value)}
      />
      <output>{title}</output>
    </>
  )
}

test('refuses what would be too long, whole, typed or pasted or composed', async () => {
  const root = createRoot(document.body.appendChild(document.createElement('div')))
  flushSync(() => root.render(<Title />))
  const field = document.querySelector('textarea') as HTMLTextAreaElement
  const compose = async (text: string) => {
    await cdp().send('Input.imeSetComposition', {
      text,
      selectionStart: text.length,
      selectionEnd: text.length,
    })
    // Read before the text is committed, as the limit applies only at the end of a composition.
    const composing = field.value
    await cdp().send('Input.insertText', { text })
    return composing
  }
  const expectText = (text: string, caret: number) => {
    expect([field.value, document.querySelector('output')?.textContent]).toEqual([text, text])
    expect(field.selectionStart).toBe(caret)
  }

  await userEvent.click(field)
  await userEvent.keyboard('ab')
  await compose('🎬🎬')
  // Four characters, but the caret counts UTF-16 units, two for each emoji.
  expectText('ab🎬🎬', 6)
  field.setSelectionRange(1, 1)
  // Six characters for a moment; the end of the composition restores text and caret.
  expect(await compose('你好')).toBe('a你好b🎬🎬')
  expectText('ab🎬🎬', 1)
  // The line break is the fifth character, so "x" is refused.
  await userEvent.keyboard('{Enter}x')
  expectText('a\nb🎬🎬', 2)

  field.setSelectionRange(1, 3)
  await userEvent.copy()
  field.setSelectionRange(3, 3)
  await userEvent.paste()
  expectText('a\nb🎬🎬', 3)
  await userEvent.keyboard('{Backspace}')
  expectText('a\n🎬🎬', 2)
  root.unmount()
})
