/*
 * Types, pastes and composes text in the fields, then checks the text, the caret and the
 * callbacks. `WithText` keeps the value in state as an app would, so a reported edit comes back to
 * the field as its new value. `edit` renders that and returns a function that reads the field at
 * any later time, with "|" at the caret.
 */
import { type ReactNode, useState } from 'react'
import { createRoot } from 'react-dom/client'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { cdp, page } from 'vitest/browser'
import { TextArea, TextField } from '#toolkit/text_field.tsx'
import { accept, allOf, cutText, type TextRule } from '#toolkit/text_rules.ts'

const reported = vi.fn()
const settled = vi.fn()
let root: ReturnType<typeof createRoot>
beforeEach(() => {
  reported.mockReset()
  settled.mockReset()
  root = createRoot(document.body.appendChild(document.createElement('div')))
})
afterEach(() => {
  root.unmount()
  document.body.replaceChildren()
})

interface Model {
  value: string
  onChanged: (text: string) => void
}

function WithText({ text, field }: { text: string; field: (model: Model) => ReactNode }) {
  const [value, setValue] = useState(text)
  const onChanged = (next: string) => {
    reported(next)
    setValue(next)
  }
  return field({ value, onChanged })
}

/** Puts the caret where "|" is, and tells the text in the same way. */
async function edit(text: string, rule: TextRule, Field: typeof TextField | typeof TextArea) {
  root.render(
    <WithText
      text={text.replace('|', '')}
      field={(model) => <Field {...model} onSettled={settled} rule={rule} aria-label="text" />}
    />,
  )
  const locator = page.getByRole('textbox')
  // Waits for the render and gives the focus that inserted text needs. It also moves the caret, so
  // the selection is set afterwards.
  await locator.click()
  const field = locator.element() as HTMLInputElement
  field.setSelectionRange(text.indexOf('|'), text.indexOf('|'))
  return () => {
    const { value, selectionEnd } = field
    return `${value.slice(0, selectionEnd ?? 0)}|${value.slice(selectionEnd ?? 0)}`
  }
}

const paste = (text: string) => cdp().send('Input.insertText', { text })
/**
 * Seven or eight digits pass the first rule and are cut to six; nine are refused as a whole.
 */
const digits = allOf(
  accept((text) => /^\d{0,8}$/.test(text)),
  cutText(6),
)
const withoutSpaces: TextRule = (_, edited) => edited.replaceAll(' ', '')

// The limits count code points: a film emoji is one, a flag two, the family five. For "cleans",
// the edit "1 3 2" has "2" behind the caret, so in "132" the caret lands at 3 - 1 = 2.
test.each([
  { what: 'takes what is allowed', text: '12|34', typed: '9', result: '129|34' },
  { what: 'refuses what is not', text: '12|34', typed: 'x', result: '12|34' },
  { what: 'refuses more when full', text: '12|3456', typed: '9', result: '12|3456' },
  { what: 'cuts what is pasted', text: '|', typed: '12345678', result: '123456|' },
  { what: 'refuses before it cuts', text: '|', typed: '123456789', result: '|' },
  { what: 'cuts no emoji', text: '1|2', rule: cutText(3), typed: '🎬🎬', result: '1🎬🎬|' },
  { what: 'cuts no flag', text: '|', rule: cutText(3), typed: '🇨🇳🇨🇳', result: '🇨🇳|' },
  { what: 'cuts no family', text: '1|', rule: cutText(5), typed: '👨‍👩‍👧', result: '1|' },
  { what: 'cleans', text: '1|2', rule: withoutSpaces, typed: ' 3 ', result: '13|2' },
])('$what', async ({ text, rule = digits, typed, result }) => {
  const shown = await edit(text, rule, TextField)
  await paste(typed)
  expect(shown()).toBe(result)
})

test.each([
  ['one line', TextField],
  ['several lines', TextArea],
])('an input method may write what it likes until it has finished: %s', async (_, Field) => {
  const shown = await edit('12|34', digits, Field)
  await cdp().send('Input.imeSetComposition', { text: 'ni', selectionStart: 2, selectionEnd: 2 })
  expect(shown()).toBe('12ni|34')
  expect(settled).not.toHaveBeenCalled()
  await paste('你')
  // The rule sees "12你34" and refuses it, which brings back the text from before the composition,
  // not "12ni34".
  expect(shown()).toBe('12|34')
  expect(reported).toHaveBeenLastCalledWith('1234')
  expect(settled.mock.calls).toEqual([['1234']])
})

test('grows with its text up to its number of lines', async () => {
  const heightOf = async (lines: number) => {
    root.render(
      <TextArea
        value={'字\n'.repeat(lines - 1)}
        onChanged={() => {}}
        maxLines={3}
        style={{ lineHeight: '20px', padding: 5 }}
        aria-label={`${lines}`}
      />,
    )
    // The label differs for each number of lines, so this waits for the new render.
    return (await page.getByLabelText(`${lines}`).findElement()).clientHeight
  }
  // Lines of 20 pixels plus 10 of padding: 20 + 10, 40 + 10, and for five lines only 3 * 20 + 10.
  expect([await heightOf(1), await heightOf(2), await heightOf(5)]).toEqual([30, 50, 70])
})
