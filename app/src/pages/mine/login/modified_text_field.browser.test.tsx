import { useState } from 'react'
import { createRoot } from 'react-dom/client'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { cdp, page, userEvent } from 'vitest/browser'
import { ModifiedTextField } from '#app/pages/mine/login/modified_text_field.tsx'

const reported = vi.fn()
let root: ReturnType<typeof createRoot>
beforeEach(() => {
  reported.mockReset()
  root = createRoot(document.body.appendChild(document.createElement('div')))
})
afterEach(() => {
  root.unmount()
  document.body.replaceChildren()
})

function Digits({ initial }: { initial: string }) {
  const [text, setText] = useState(initial)
  return (
    <ModifiedTextField
      value={text}
      onChanged={(next) => {
        reported(next)
        setText(next)
      }}
      accepts={(next) => /^\d{0,8}$/.test(next)}
      maxLength={6}
      placeholder="号码"
    />
  )
}

/** Puts the caret behind so many characters; "|" in a result shows where it is. */
async function edit(initial: string, caret: number) {
  root.render(<Digits initial={initial} />)
  const locator = page.getByRole('textbox')
  await locator.click()
  const field = locator.element() as HTMLInputElement
  field.setSelectionRange(caret, caret)
  return () => {
    const { value, selectionEnd } = field
    return `${value.slice(0, selectionEnd ?? 0)}|${value.slice(selectionEnd ?? 0)}`
  }
}

const paste = (text: string) => cdp().send('Input.insertText', { text })

test.each([
  { what: 'takes a digit', initial: '1234', typed: '9', result: '129|34' },
  { what: 'refuses a letter', initial: '1234', typed: 'x', result: '12|34' },
  { what: 'refuses one digit more', initial: '123456', typed: '9', result: '12|3456' },
  { what: 'cuts what is too long', initial: '', typed: '12345678', result: '123456|' },
  { what: 'refuses before it cuts', initial: '', typed: '123456789', result: '|' },
])('$what', async ({ initial, typed, result }) => {
  const shown = await edit(initial, 2)
  await paste(typed)
  expect(shown()).toBe(result)
})

test('an input method may write what it likes until it has finished', async () => {
  const shown = await edit('1234', 2)
  await cdp().send('Input.imeSetComposition', { text: 'ni', selectionStart: 2, selectionEnd: 2 })
  expect(shown()).toBe('12ni|34')
  await paste('你')
  expect(shown()).toBe('12|34')
  expect(reported).toHaveBeenLastCalledWith('1234')
})

test('the button that clears is there while somebody types, and leaves the focus where it is', async () => {
  root.render(<Digits initial="1234" />)
  const button = page.getByRole('button', { name: '清除' })
  const field = page.getByRole('textbox')
  await expect.element(field).toBeVisible()
  expect(button.query()).toBeNull()
  await field.click()
  await button.click()
  expect(reported.mock.calls).toEqual([['']])
  await expect.element(field).toHaveFocus()
  expect(button.query()).toBeNull()
  await userEvent.keyboard('5')
  await expect.element(button).toBeVisible()
})
