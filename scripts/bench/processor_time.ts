/** The processor time that work in a page takes, with all threads and processes of the browser. */

import type { Page } from 'playwright'

/** Seconds. */
export async function processorTime(page: Page, work: () => Promise<unknown>): Promise<number> {
  const session = await page.context().browser()?.newBrowserCDPSession()
  if (!session) throw new Error('the browser has gone')
  const used = async () => {
    const { processInfo } = await session.send('SystemInfo.getProcessInfo')
    return processInfo.reduce((sum, { cpuTime }) => sum + cpuTime, 0)
  }
  const before = await used()
  await work()
  const time = (await used()) - before
  await session.detach()
  return time
}
