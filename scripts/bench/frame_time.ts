import type { Page } from 'playwright'

/** What the page has counted so far, and its clock. */
export const countsOf = <Counts>(page: Page) =>
  page.evaluate<Counts & { frames: number; time: number }>(
    '({ ...counts, time: performance.now() })',
  )

/** Of the page's frames while it does this, in milliseconds. */
export async function frameTime(page: Page, act: () => Promise<unknown>): Promise<number> {
  const before = await countsOf(page)
  await act()
  const after = await countsOf(page)
  return (after.time - before.time) / (after.frames - before.frames)
}
