import type { CDPSession } from 'playwright'

/** The size of the heap in bytes, after a garbage collection. */
export async function heapSize(page: CDPSession): Promise<number> {
  await page.send('HeapProfiler.collectGarbage')
  await page.send('Performance.enable')
  const { metrics } = await page.send('Performance.getMetrics')
  return metrics.find(({ name }) => name === 'JSHeapUsedSize')?.value ?? Number.NaN
}
