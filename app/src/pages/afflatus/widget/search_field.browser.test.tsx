/*
 * Checks the clear button and the Enter key of SearchField in a real browser, first without
 * onSubmit and then with it. A small parent holds the text, as the field keeps none itself.
 */
import { useState } from 'react'
import { createRoot } from 'react-dom/client'
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { SearchField } from '#app/pages/afflatus/widget/search_field.tsx'

/**
 * Starts with text, since the clear button is not drawn for an empty field.
 */
function Search({ onSubmit }: { onSubmit?: () => void }) {
  const [text, setText] = useState('手机')
  return <SearchField ref={null} text={text} onChanged={setText} onSubmit={onSubmit} />
}

test('the clear button keeps the keyboard open, and the key of the keyboard does what it says', async () => {
  const root = createRoot(document.body.appendChild(document.createElement('div')))
  const field = page.getByRole('textbox')
  root.render(<Search />)
  await expect.element(field).toHaveAttribute('enterkeyhint', 'done')
  await field.click()
  await page.getByRole('button', { name: '清除' }).click()
  await expect.element(field).toHaveValue('')
  await expect.element(field).toHaveFocus()
  await userEvent.keyboard('{Enter}')
  await expect.element(field).not.toHaveFocus()

  const submitted = vi.fn()
  // The same root renders again, so the component stays mounted with its emptied text and just
  // gains onSubmit. The field has lost the focus by now and needs another click.
  root.render(<Search onSubmit={submitted} />)
  await expect.element(field).toHaveAttribute('enterkeyhint', 'search')
  await field.click()
  await userEvent.keyboard('{Enter}')
  expect(submitted).toHaveBeenCalledOnce()
  root.unmount()
})
