/** Draws the effect chart of an ad, and its lines with uPlot. `bench/charts.ts` compares them. */

import uPlot from 'uplot'
import type { AssetsEffectInfo } from '#app/model/assets_effect_info.ts'
import { createEffectChart } from '#app/pages/analyze/detail/row/line/effect_chart.ts'
import { showChart } from '#packages/plumo_my_chart/mp/chart/show_chart.ts'
import { ratio } from '../../bench/ratio.ts'

/**
 * Months count from zero, so these are the 30 days of June 2026, matching the dates from 20260601
 * on in the dots below.
 */
const days = Array.from({ length: 30 }, (_, day) => new Date(2026, 5, 1 + day))
const names = ['花费', '点击数', '点击率', '转化率', '完播率']
const isCount = (line: number) => line < 2

/**
 * The sine keeps counts between 0 and 28,000 and rates between 0 and 0.08. It is shifted by the
 * line's index so that the lines don't coincide; the first one starts at 14,000.
 */
const infos: readonly AssetsEffectInfo[] = names.map((indicatorName, line) => ({
  indicatorCode: line,
  indicatorName,
  unitType: isCount(line) ? 2 : 1,
  indicatorDots: days.map((_, day) => ({
    x: 20260601 + day,
    y: (1 + Math.sin(day / 2 + line)) * (isCount(line) ? 14_000 : 0.04),
  })),
}))

const box = document.getElementById('chart') as HTMLElement
const { clientWidth: width, clientHeight: height } = box
/**
 * uPlot wants the x values first, in seconds instead of milliseconds, then one equally long list
 * for each line. The empty first entry of `series` below stands for these x values.
 */
const values: uPlot.AlignedData = [
  days.map((day) => day.getTime() / 1000),
  ...infos.map(({ indicatorDots }) => indicatorDots.map(({ y }) => y)),
]
const options: uPlot.Options = {
  width,
  height,
  // uPlot's legend is not on the canvas, unlike that of our chart.
  legend: { show: false },
  cursor: { show: false },
  scales: { ratio: {}, count: {} },
  axes: [{}, { scale: 'ratio' }, { scale: 'count', side: 1 }],
  series: [
    {},
    ...names.map((label, line) => ({
      label,
      scale: isCount(line) ? 'count' : 'ratio',
      stroke: '#ff5b5b',
      points: { show: false },
    })),
  ],
}

/** Waits until the pixels are drawn: canvas calls are only queued. */
const finish = (context: CanvasRenderingContext2D | null) => context?.getImageData(0, 0, 1, 1)

/**
 * The canvas takes its size from the box through its style, so it has to be in the page before the
 * chart is shown. It is taken out again so that the next drawing finds the box as it was.
 */
function drawOurs() {
  const canvas = document.createElement('canvas')
  canvas.style.cssText = 'display: block; width: 100%; height: 100%'
  box.append(canvas)
  const remove = showChart(canvas, createEffectChart(infos, null))
  finish(canvas.getContext('2d'))
  remove()
  canvas.remove()
}

async function drawWithUPlot() {
  const chart = new uPlot(options, values, box)
  // uPlot draws in a microtask.
  await Promise.resolve()
  finish(chart.ctx)
  chart.destroy()
}

/**
 * One sample holds 20 drawings, since a single one may be too short for the browser's coarse
 * clock. Both charts go through the same loop and await.
 */
const often = (draw: () => unknown) => async () => {
  for (let time = 0; time < 20; time++) await draw()
}

// Forty turns of 20 drawings make 800 for each chart. A result above 1 means that ours takes
// longer.
Object.assign(window, { compare: () => ratio(often(drawOurs), often(drawWithUPlot), 40) })
