/*
 * Draws a line chart and a radar chart, each through a controller that is built once and kept in
 * state. The builders fill data sets, wrap them in ChartData, pass that to a controller and then
 * adjust its axes; the chart components just receive the result. The zoom button calls the line
 * controller directly and sets no React state here.
 */
import { useState } from 'react'
import { PMActionButton } from '#app/components/standard/standard_button_widget.tsx'
import { Example } from '#app/pages/ui_gallery/example.tsx'
import {
  ChartData,
  LineChart,
  LineChartController,
  LineDataSet,
  RadarChart,
  RadarChartController,
  RadarDataSet,
} from '#packages/plumo_my_chart/index.ts'

export default function Charts() {
  // The function is passed, not called, so React runs it for the first render and keeps the
  // controller. Later renders hand the chart the same object, with whatever zoom it has.
  const [lines] = useState(createLineChart)
  const [radar] = useState(createRadarChart)
  return (
    <>
      <Example title="LineChart with an area, values and parts in colours">
        <div style={{ height: 260 }}>
          <LineChart controller={lines} label="曝光数、点击数" />
        </div>
        <PMActionButton
          height={32}
          width={83}
          title="放大"
          onPressed={() => lines.zoom(1.5, 1, 179, 130)}
        />
      </Example>
      <Example title="RadarChart with values">
        <div style={{ height: 300 }}>
          <RadarChart controller={radar} label="本素材" />
        </div>
      </Example>
    </>
  )
}

/**
 * Both lines have seven values and so cover the same x range, 0 to 6. The loop gives the x axis
 * and both vertical axes one look.
 */
function createLineChart() {
  const shown = createLine('曝光数', [13, 15, 14, 18, 16, 19, 17])
  shown.drawFilled = true
  const clicked = createLine('点击数', [2, 5, 7, 6, 3, 6, 8])
  clicked.colors = ['#ff5b5b', '#ffc43b', '#8575ff']
  const controller = new LineChartController(new ChartData([shown, clicked]))
  const { xAxis, axes } = controller
  xAxis.position = 'BOTTOM'
  for (const axis of [xAxis, axes.LEFT, axes.RIGHT]) {
    axis.gridColor = '#eaeaea'
    axis.axisLineColor = '#eaeaea'
    axis.labelMargin = 6
  }
  return controller
}

/**
 * A value's index becomes its x: [13, 15, 14] turns into the points (0, 13), (1, 15) and (2, 14).
 */
function createLine(label: string, values: readonly number[]) {
  const line = new LineDataSet(
    values.map((y, x) => ({ x, y })),
    label,
  )
  line.valueTextSize = 9
  line.circleRadius = 4
  line.circleHoleRadius = 2
  return line
}

function createRadarChart() {
  const scores = new RadarDataSet([7, 4, 9, 5, 8], '本素材')
  scores.drawFilled = true
  scores.valueTextSize = 9
  const controller = new RadarChartController(new ChartData([scores]))
  // Names are picked by index, 0 giving '播放' and 4 giving '关注', so they must stay in the order of
  // the five scores. An index outside the list yields an empty text instead of undefined.
  controller.xAxis.valueFormatter = (spoke) => ['播放', '点赞', '评论', '分享', '关注'][spoke] ?? ''
  controller.yAxis.setAxisMinimum(0)
  controller.yAxis.drawLabels = false
  return controller
}
