import type { YAxis } from '#packages/plumo_my_chart/mp/core/axis/y_axis.ts'
import type { RadarData } from '#packages/plumo_my_chart/mp/core/data/chart_data.ts'
import { computeRadarAxisValues } from '#packages/plumo_my_chart/mp/core/render/axis_values.ts'
import { RadarChartRenderer } from '#packages/plumo_my_chart/mp/core/render/radar_chart_renderer.ts'
import { RadarLabelRenderer } from '#packages/plumo_my_chart/mp/core/render/radar_label_renderer.ts'
import { RadarWeb } from '#packages/plumo_my_chart/mp/core/render/radar_web.ts'
import type { ChartCanvas, TextRuler } from '#packages/plumo_my_chart/mp/core/utils/chart_canvas.ts'
import {
  ChartPainter,
  type ChartParts,
  minOffset,
} from '#packages/plumo_my_chart/mp/painter/chart_painter.ts'

export interface RadarChartParts extends ChartParts<RadarData> {
  readonly yAxis: YAxis
}

export class RadarChartPainter extends ChartPainter {
  private readonly renderer: RadarChartRenderer
  private readonly labelRenderer: RadarLabelRenderer

  constructor(private readonly chart: RadarChartParts) {
    super(chart)
    const { viewPortHandler, data, animator, xAxis, yAxis } = chart
    const web = new RadarWeb(viewPortHandler, data, yAxis)
    this.renderer = new RadarChartRenderer(data, animator, yAxis, web)
    this.labelRenderer = new RadarLabelRenderer(viewPortHandler, web, xAxis, yAxis)
  }

  protected override calculateOffsets(ruler: TextRuler): void {
    const { data, viewPortHandler, xAxis, yAxis, legend } = this.chart
    const { min, max } = data.yOf('LEFT')
    yAxis.calculate(min, max)
    const values = computeRadarAxisValues(yAxis.axisMinimum, yAxis.axisMaximum, yAxis)
    yAxis.entries = values?.entries ?? []
    if (values) {
      yAxis.decimals = values.decimals
      yAxis.axisMinimum = values.entries[0] ?? 0
      yAxis.axisMaximum = values.entries.at(-1) ?? 0
    }
    this.labelRenderer.computeSize(ruler)

    const labelRoom = xAxis.showsLabels ? xAxis.labelWidth : 10
    const legendHeight = this.legendRenderer.heightBelow(4 * legend.textSize)
    const side = Math.max(minOffset, labelRoom)
    viewPortHandler.restrainViewPort(side, side, side, Math.max(side, legendHeight + labelRoom))
    this.labelRenderer.placeSpokeLabels(ruler)
  }

  protected override onPaint(canvas: ChartCanvas): void {
    this.labelRenderer.drawSpokeLabels(canvas)
    this.renderer.drawWeb(canvas)
    this.renderer.drawData(canvas)
    this.labelRenderer.drawRingLabels(canvas)
    this.renderer.drawValues(canvas, this.valueDigits)
    this.legendRenderer.renderLegend(canvas)
  }
}
