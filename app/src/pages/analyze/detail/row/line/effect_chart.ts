/** Sets up the line chart of an ad: ratios use the left axis, counts the right one. */

import type { AssetsEffectInfo } from '#app/model/assets_effect_info.ts'
import { LIGHT, REGULAR } from '#app/pages/analyze/detail/row/chart_typefaces.ts'
import {
  dayNumber,
  leftAxisFormatter,
  rightAxisFormatter,
  xAxisFormatter,
} from '#app/pages/analyze/detail/row/line/axis_formatters.ts'
import {
  loadMaxCount,
  loadMaxPercentage,
} from '#app/pages/analyze/detail/row/line/effect_axis_range.ts'
import { ChartData, LineChartController, LineDataSet } from '#packages/plumo_my_chart/index.ts'

const colors = ['#ff5b5b', '#ffc43b', '#8575ff', '#40a9ff', '#09ba08']
const hiddenColor = '#c6c6c6'
const lineColor = '#eaeaea'
/** The colour of the selected day's mark, which must stand out from the grid. */
const markColor = '#9c9c9c'

/** The indices of the indicators that the user has hidden. */
export type HiddenLines = ReadonlySet<number>

/** `hidden` is null until the user has hidden a line. */
export function createEffectChart(
  infos: readonly AssetsEffectInfo[],
  hidden: HiddenLines | null,
): LineChartController {
  const data = new ChartData(
    infos.map((info, index) => buildLineDataSet(info, index, hidden?.has(index) ?? false)),
  )
  const controller = new LineChartController(data)
  const { xAxis, axes, legend } = controller

  xAxis.position = 'BOTTOM'
  xAxis.avoidFirstLastClipping = true
  xAxis.drawGridLines = false
  xAxis.axisLineColor = lineColor
  xAxis.labelMargin = 6
  xAxis.textColor = '#9c9c9c'
  xAxis.typeface = LIGHT
  xAxis.valueFormatter = xAxisFormatter
  // With two days there is no third label; a single day gets one on either side.
  xAxis.setLabelCount(data.maxEntryCount === 2 ? 2 : 3, true)
  if (data.x.min === data.x.max) {
    xAxis.setAxisMinimum(data.x.min - 1)
    xAxis.setAxisMaximum(data.x.max + 1)
  }

  const shown = infos.filter((_, index) => !hidden?.has(index))
  const highest = { LEFT: loadMaxPercentage(shown), RIGHT: loadMaxCount(shown) }
  for (const axis of Object.values(axes)) {
    const max = highest[axis.axisDependency]
    axis.setAxisMinimum(0)
    axis.setAxisMaximum(max)
    axis.granularity = max / 4
    axis.drawAxisLine = false
    axis.labelMargin = 6
    axis.textColor = '#222'
    axis.typeface = REGULAR
  }
  axes.LEFT.valueFormatter = leftAxisFormatter
  axes.LEFT.drawGridLines = false
  axes.RIGHT.valueFormatter = rightAxisFormatter
  axes.RIGHT.gridColor = lineColor
  axes.RIGHT.setLabelCount(5, true)

  legend.horizontalAlignment = 'CENTER'
  legend.xOffset = 0
  legend.shape = 'CIRCLE'
  legend.formSize = 6
  legend.legendMargin = 6
  legend.textSize = 9
  legend.textColor = hidden ? '#6c6c6c' : '#222'
  legend.typeface = REGULAR
  legend.alwaysDisplayed = true
  return controller
}

function buildLineDataSet(info: AssetsEffectInfo, index: number, isHidden: boolean): LineDataSet {
  const entries = info.indicatorDots.flatMap(({ x, y }) =>
    x === null || y === null ? [] : { x: dayNumber(x), y },
  )
  const dataSet = new LineDataSet(isHidden ? [] : entries, info.indicatorName)
  const color = isHidden ? hiddenColor : (colors[index % colors.length] ?? '')
  dataSet.colors = [color]
  dataSet.axisDependency = info.unitType === 2 ? 'RIGHT' : 'LEFT'
  dataSet.lineWidth = 1
  dataSet.highLightColor = markColor
  dataSet.highlightLineWidth = 1
  dataSet.drawHorizontalHighlightIndicator = false
  dataSet.drawValues = false
  // A single day has no line, and gets a dot.
  dataSet.drawCircles = entries.length === 1
  dataSet.circleColors = [color]
  dataSet.circleRadius = 2
  dataSet.circleHoleRadius = 2
  return dataSet
}
