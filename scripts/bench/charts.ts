/** Whether a chart is drawn about as quickly as by the quickest library of its kind. */

import { onEnginePage } from './engine_page.ts'
import type { Measurement } from './measurement.ts'

export async function measure(): Promise<Measurement[]> {
  return onEnginePage('charts', async (page) => [
    {
      name: 'chart of 30 days with five lines, beside the same lines drawn by uPlot',
      value: await page.evaluate<number>('compare()'),
      unit: '×',
      aim: 1.5,
    },
  ])
}
