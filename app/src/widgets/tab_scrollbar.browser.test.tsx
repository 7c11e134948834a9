/*
 * Checks which tab is marked when taps and scroll reports compete for one shared section notifier.
 * The clock is replaced by a variable, so the 100 ms after a tap pass exactly when a test says so.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { TabScrollBar } from '#app/widgets/tab_scrollbar.tsx'
import { Notifier } from '#toolkit/notifier.ts'

/** Milliseconds on the page's clock. */
let now = 0
beforeEach(() => {
  // The mock reads the variable at each call, so raising it takes effect at once. It is never
  // reset, as just differences between times matter.
  const clock = vi.spyOn(performance, 'now').mockImplementation(() => now)
  return () => clock.mockRestore()
})

const selected = () => page.getByRole('tab', { selected: true }).element().textContent

function show(section: Notifier<number>, onTap: (tapped: number) => void) {
  const root = createRoot(document.body.appendChild(document.createElement('div')))
  flushSync(() =>
    root.render(<TabScrollBar titles={['概览', '效果']} section={section} onTap={onTap} />),
  )
  onTestFinished(() => root.unmount())
}

test('scrolling back to the section from before a tap marks its tab again', async () => {
  const section = new Notifier(0)
  const told: number[][] = []
  show(section, (tapped) => told.push([section.value, tapped]))

  section.value = 1
  await expect.poll(selected).toBe('效果')
  await page.getByRole('tab', { name: '概览' }).click()
  // The callback runs before the notifier changes, so it still sees section 1 while 0 is tapped.
  expect(told).toEqual([[1, 0]])
  expect(selected()).toBe('概览')
  now += 150
  section.value = 1
  await expect.poll(selected).toBe('效果')
})

test('a tapped tab stays marked where the page cannot scroll far enough', async () => {
  const section = new Notifier(0)
  show(section, () => {})

  await page.getByRole('tab', { name: '效果' }).click()
  // 50 ms is within the 100 ms after the tap, so the reported 0 is set back to 1.
  now += 50
  flushSync(() => {
    section.value = 0
  })
  expect(selected()).toBe('效果')
  // Now 150 ms have passed since the tap, and the same report is accepted.
  now += 100
  section.value = 0
  await expect.poll(selected).toBe('概览')
})
