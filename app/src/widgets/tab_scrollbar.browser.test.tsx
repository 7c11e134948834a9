import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { TabScrollBar } from '#app/widgets/tab_scrollbar.tsx'
import { Notifier } from '#toolkit/notifier.ts'

test('it follows the page also back to the section that a tap has left', async () => {
  const section = new Notifier(0)
  const told: number[][] = []
  const onTap = (tapped: number) => told.push([section.value, tapped])
  const root = createRoot(document.body.appendChild(document.createElement('div')))
  flushSync(() =>
    root.render(<TabScrollBar titles={['概览', '效果']} section={section} onTap={onTap} />),
  )
  const selected = () => page.getByRole('tab', { selected: true }).element().textContent

  section.value = 1
  await expect.poll(selected).toBe('效果')
  await page.getByRole('tab', { name: '概览' }).click()
  expect(told).toEqual([[1, 0]])
  expect(selected()).toBe('概览')
  section.value = 1
  await expect.poll(selected).toBe('效果')
})
