/** How long the tabs take to show something when the server is slow: they keep what they had. */

import type { Page } from 'playwright'
import { logIn } from '../../e2e/log_in.ts'
import { phoneSize, type RunningSystem, startSystem } from '../../e2e/system.ts'
import { markTaps } from './mark_taps.ts'
import type { Measurement } from './measurement.ts'
import { median } from './ratio.ts'

/** The tab that is open after the start. */
const home = { title: '首页', path: '/rest/vista/studio/home/v1' }
/** The other tabs, each with an element of its first content. */
const tabs = [
  { title: '灵感', content: 'figure', path: '/rest/vistaStudio/inspired/list' },
  { title: '创作', content: 'text=人使用过', path: '/rest/vistaStudio/template/cursor/list' },
  {
    title: '数据',
    content: 'text=素材ID',
    path: '/rest/creative/statistics/asset/analysis/app/list',
  },
  { title: '我的', content: '[aria-label="更多操作"]', path: '/rest/vistaStudio/my/product/list' },
]

/**
 * One page logs in and visits the tabs while the server still answers at full speed; only then are
 * the paths slowed down, and each of five runs opens a page of its own.
 */
export async function measure(): Promise<Measurement[]> {
  const system = await startSystem()
  try {
    const first = await system.openPage(system.url, phoneSize)
    await first.getByRole('button', { name: '同意', exact: true }).click()
    await logIn(first)
    for (const tab of tabs) await timeUntilContent(first, tab)
    await first.close()

    // The delays must be set before the runs open their pages, but after the visits above, which
    // would otherwise wait for them too.
    for (const { path } of [home, ...tabs]) await slowDown(system, path)
    const times = new Map([home, ...tabs].map(({ title }): [string, number[]] => [title, []]))
    for (let run = 0; run < 5; run++) {
      const page = await system.openPage(system.url, phoneSize)
      // Yields false or null until the section exists, then the page's own clock, which starts
      // with its navigation. So the first tab is timed from the loading of the page, the others
      // from a tap.
      const start = await page.waitForFunction(
        () => document.querySelector('main section') && performance.now(),
      )
      times.get(home.title)?.push(Number(await start.jsonValue()))
      for (const tab of tabs) times.get(tab.title)?.push(await timeUntilContent(page, tab))
      await page.close()
    }
    // A map keeps its order of insertion, so the home tab comes first. Of five runs the median is
    // the third shortest, which one slow run cannot move far.
    return [...times].map(([title, runs]) => {
      return { name: `until ${title} shows something`, value: median(runs), unit: 'ms', aim: 1000 }
    })
  } finally {
    await system.stop()
  }
}

/**
 * Needs the mark `tapped`, without which `performance.measure` throws. The measure ends when this
 * call reaches the page.
 */
async function timeUntilContent(page: Page, { title, content }: (typeof tabs)[number]) {
  await markTaps(page)
  await page.getByRole('navigation').getByRole('button', { name: title }).click()
  await page.locator(content).filter({ visible: true }).first().waitFor()
  return page.evaluate(() => performance.measure('shown', 'tapped').duration)
}

const slowDown = ({ serverUrl }: RunningSystem, path: string) =>
  fetch(`${serverUrl}_switches`, {
    method: 'POST',
    body: JSON.stringify({ path, delay: 10_000 }),
  })
