import type { CDPSession } from 'playwright'

/** In bytes, once everything that nobody needs has gone. */
export async function heapSize(page: CDPSession): Promise<number> {
  await page.send('HeapProfiler.collectGarbage')
  await page.send('Performance.enable')
  const { metrics } = await page.send('Performance.getMetrics')
  return metrics.find(({ name }) => name === 'JSHeapUsedSize')?.value ?? Number.NaN
}
