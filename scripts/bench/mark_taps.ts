import type { Page } from 'playwright'

/**
 * Marks each tap as "tapped" on the page's timeline. A tap that the app ignores is repeated, so the
 * last one counts: `performance.measure` begins there.
 */
export const markTaps = (page: Page) =>
  page.evaluate(() => {
    addEventListener('click', () => performance.mark('tapped'), true)
  })
