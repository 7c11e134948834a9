/*
 * Runs the field in a real browser and checks when the clear button is visible and that pressing
 * it leaves the focus in the field. The host component keeps the text in state and reports each
 * change to a mock, so a press has to travel through onChanged and back in as the value. The steps
 * build on one another: focus, clear, type, compose, clear again.
 */
import { useState } from 'react'
import { createRoot } from 'react-dom/client'
import { expect, test, vi } from 'vitest'
import { cdp, page, userEvent } from 'vitest/browser'
import { ModifiedTextField } from '#app/pages/mine/login/modified_text_field.tsx'

const reported = vi.fn()

function Name() {
  const [name, setName] = useState('1234')
  const onChanged = (text: string) => {
    reported(text)
    setName(text)
  }
  return <ModifiedTextField value={name} onChanged={onChanged} placeholder="名字" />
}

test('the clear button shows while the user types, and does not take the focus', async () => {
  const root = createRoot(document.body.appendChild(document.createElement('div')))
  root.render(<Name />)
  const button = page.getByRole('button', { name: '清除' })
  const field = page.getByRole('textbox')
  await expect.element(field).toBeVisible()
  expect(button.query()).toBeNull()
  await field.click()
  await button.click()
  // One report with an empty text, and none from merely focusing the field.
  expect(reported.mock.calls).toEqual([['']])
  await expect.element(field).toHaveFocus()
  expect(button.query()).toBeNull()
  await userEvent.keyboard('5')
  await expect.element(button).toBeVisible()
  // On phones every word is composed by an input method, also Latin ones.
  await cdp().send('Input.imeSetComposition', { text: 'ab', selectionStart: 2, selectionEnd: 2 })
  await expect.element(field).toHaveValue('5ab')
  // Clears while the composition of "ab" is still open. The "6" typed next has to stand alone, so
  // neither "5" nor "ab" may come back.
  await button.click()
  await expect.element(field).toHaveValue('')
  await userEvent.keyboard('6')
  await expect.element(field).toHaveValue('6')
  root.unmount()
})
