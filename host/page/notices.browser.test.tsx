/*
 * Shows two notices at once in a real browser and closes them one after the other with their own
 * buttons, each click needing a button that can be reached.
 */
import { useState } from 'react'
import { createRoot } from 'react-dom/client'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { Notice, Notices } from '#host/page/notices.tsx'

test('no notice covers another one', async () => {
  createRoot(document.body.appendChild(document.createElement('div'))).render(
    <Notices>
      <OneNotice text="no graphics" />
      <OneNotice text="no photo" />
    </Notices>,
  )
  // The first notice is closed while the second is still open, and must be gone before the next
  // click.
  for (const text of ['no graphics', 'no photo']) {
    await page.getByRole('status').filter({ hasText: text }).getByRole('button').click()
    await expect.element(page.getByText(text)).not.toBeInTheDocument()
  }
})

function OneNotice({ text }: { text: string }) {
  const [isOpen, setIsOpen] = useState(true)
  return isOpen && <Notice onRead={() => setIsOpen(false)}>{text}</Notice>
}
