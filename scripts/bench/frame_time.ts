import type { Page } from 'playwright'

/** The page's counters, and its clock. */
export const countsOf = <Counts>(page: Page) =>
  page.evaluate<Counts & { frames: number; time: number }>(
    '({ ...counts, time: performance.now() })',
  )

/** The mean frame time during the action, in milliseconds. */
export async function frameTime(page: Page, act: () => Promise<unknown>): Promise<number> {
  const before = await countsOf(page)
  await act()
  const after = await countsOf(page)
  return (after.time - before.time) / (after.frames - before.frames)
}
