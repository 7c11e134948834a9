/*
 * Renders the account list with 3000 accounts in a real browser, where layout and scrolling can be
 * measured. It checks that few of them become buttons, that a tap on the letter bar scrolls to the
 * right section, and that a click reports the account.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { AccountList } from '#app/pages/analyze/account/account_list.tsx'
import { sectionsOf } from '#app/pages/analyze/account/account_sections.ts'
import { finger } from '#toolkit/testing/hand.ts'

const letters = 'ABCDEFGHIJKLMNOPQRSTUVWXYZ'
/**
 * The letters repeat every 26 accounts, so A has 0, 26, 52 and so on, and index 22 is the first
 * under W.
 */
const accounts = Array.from({ length: 3000 }, (_, index) => {
  const letter = letters[index % letters.length] ?? ''
  return {
    accountId: BigInt(index),
    accountName: `${letter}${index}`,
    initial: letter,
    pinyinInitial: letter,
  }
})

test('a letter scrolls to its accounts, and only visible accounts are rendered', async () => {
  const frame = document.body.appendChild(document.createElement('div'))
  frame.style.cssText =
    'position: fixed; inset: 0 auto auto 0; display: flex; width: 390px; height: 700px'
  const root = createRoot(frame)
  onTestFinished(() => {
    root.unmount()
    frame.remove()
  })
  const onSelect = vi.fn()
  const sections = sectionsOf(accounts, '')
  flushSync(() =>
    root.render(<AccountList sections={sections} recent={[]} accountId={1n} onSelect={onSelect} />),
  )
  // The word boundary keeps "A260" from matching.
  await expect.element(page.getByRole('button', { name: /A26\b/ })).toBeVisible()
  expect(frame.querySelectorAll('button').length).toBeLessThan(60)

  // W also occurs in the list; the bar comes after the list in the document, so the last match is
  // its letter.
  const letter = page.getByText('W', { exact: true }).elements().at(-1)?.getBoundingClientRect()
  // A letter is 18 px high, so 9 px down is its middle.
  await finger.tap((letter?.left ?? 0) + 14, (letter?.top ?? 0) + 9)
  const first = page.getByRole('button', { name: /W22\b/ })
  await expect.element(first).toBeVisible()
  // The section starts at the top of the frame, and its heading takes the first 28 px above the
  // account.
  expect(first.element().getBoundingClientRect().top).toBeCloseTo(28, 0)
  await first.click()
  expect(onSelect).toHaveBeenCalledWith(accounts[22])
})
