/*
 * Lays out and draws a line chart with one x axis and two y axes. ChartPainter.paint calls
 * calculateOffsets only while there is no layout for the canvas, but onPaint each time there are
 * data sets to draw. The layout leaves its results in the axes, the view port and the two
 * transformers, and the renderers read them from there. onPaint does not prepare the transformers
 * itself, so it relies on the layout having done so.
 */
import type { AxisDependency, YAxis } from '#packages/plumo_my_chart/mp/core/axis/y_axis.ts'
import type { LineData } from '#packages/plumo_my_chart/mp/core/data/chart_data.ts'
import { ChartHighlighter } from '#packages/plumo_my_chart/mp/core/highlight/chart_highlighter.ts'
import type { Highlight } from '#packages/plumo_my_chart/mp/core/highlight/highlight.ts'
import { LineChartRenderer } from '#packages/plumo_my_chart/mp/core/render/line_chart_renderer.ts'
import { XAxisRenderer } from '#packages/plumo_my_chart/mp/core/render/x_axis_renderer.ts'
import { YAxisRenderer } from '#packages/plumo_my_chart/mp/core/render/y_axis_renderer.ts'
import { Transformer } from '#packages/plumo_my_chart/mp/core/transformer/transformer.ts'
import type { ChartCanvas, TextRuler } from '#packages/plumo_my_chart/mp/core/utils/chart_canvas.ts'
import {
  ChartPainter,
  type ChartParts,
  minOffset,
} from '#packages/plumo_my_chart/mp/painter/chart_painter.ts'

export interface LineChartParts extends ChartParts<LineData> {
  readonly axes: Readonly<Record<AxisDependency, YAxis>>
}

/** Above the content, also where no label needs the room. */
const extraTopOffset = 25

export class LineChartPainter extends ChartPainter {
  /** The marked point. */
  highlighted: Highlight | null = null
  readonly highlighter: ChartHighlighter
  private readonly transformers: Readonly<Record<AxisDependency, Transformer>>
  private readonly renderer: LineChartRenderer
  private readonly xAxisRenderer: XAxisRenderer
  private readonly yAxisRenderers: Readonly<Record<AxisDependency, YAxisRenderer>>

  /**
   * Kept here as well, because the base class holds its parts privately and typed for charts in
   * general.
   */
  constructor(private readonly chart: LineChartParts) {
    super(chart)
    const { viewPortHandler, data, xAxis, axes } = chart
    const transformers = {
      LEFT: new Transformer(viewPortHandler),
      RIGHT: new Transformer(viewPortHandler),
    }
    // The highlighter and the renderers get these same instances, so preparing them once in
    // prepareTransformers reaches all of them.
    this.transformers = transformers
    this.highlighter = new ChartHighlighter(data, transformers)
    this.renderer = new LineChartRenderer(chart, transformers)
    // Either transformer would do for x, since both are prepared with the same x axis and view
    // port.
    this.xAxisRenderer = new XAxisRenderer(viewPortHandler, xAxis, transformers.LEFT)
    this.yAxisRenderers = {
      LEFT: new YAxisRenderer(viewPortHandler, axes.LEFT, transformers.LEFT),
      RIGHT: new YAxisRenderer(viewPortHandler, axes.RIGHT, transformers.RIGHT),
    }
  }

  protected override calculateOffsets(ruler: TextRuler): void {
    const { data, viewPortHandler, xAxis, axes, legend } = this.chart
    const { xAxisRenderer, yAxisRenderers } = this
    xAxis.calculate(data.x.min, data.x.max)
    for (const axis of Object.values(axes)) {
      const { min, max } = data.yOf(axis.axisDependency)
      axis.calculate(min, max)
    }
    // A zoomed chart has labels for what is in sight, which is known before their room is.
    this.prepareTransformers()
    // Has to come before the measuring below, which works on the entries of the axes.
    for (const renderer of [yAxisRenderers.LEFT, yAxisRenderers.RIGHT, xAxisRenderer]) {
      renderer.computeAxis()
    }
    xAxisRenderer.computeSize(ruler)

    // A label height of 10 and an offset of 5 make a band of 25. The inside positions get none, as
    // their labels lie within the content.
    const band = xAxis.showsLabels ? 2 * xAxis.labelHeight + xAxis.yOffset : 0
    const hasBand = (side: string) => xAxis.position === side || xAxis.position === 'BOTH_SIDED'
    const top = extraTopOffset + (hasBand('TOP') ? band : 0)
    const legendHeight = this.legendRenderer.heightBelow(legend.yOffset)
    const bottom = legendHeight + (hasBand('BOTTOM') ? band : 0)
    // On whole pixels, so that what is drawn along the edges is sharp.
    const offset = (needed: number) => Math.max(minOffset, Math.ceil(needed))
    // The order is left, top, right, bottom. Without a band the top needs 25 and gets the minimum
    // of 30; with a band of 25 it gets 50.
    viewPortHandler.restrainViewPort(
      offset(yAxisRenderers.LEFT.getRequiredWidthSpace(ruler)),
      offset(top),
      offset(yAxisRenderers.RIGHT.getRequiredWidthSpace(ruler)),
      offset(bottom),
    )
    // The content has just got a new place and size, while the transformers still map to the
    // previous one.
    this.prepareTransformers()
  }

  protected override onPaint(canvas: ChartCanvas): void {
    const { LEFT: left, RIGHT: right } = this.yAxisRenderers
    // Later drawing covers earlier: all axis lines come first, then all grid lines, the data, and
    // the labels of the axes above them.
    const axisRenderers = [this.xAxisRenderer, left, right]
    for (const renderer of axisRenderers) renderer.renderAxisLine(canvas)
    for (const renderer of axisRenderers) renderer.renderGridLines(canvas)
    this.inContent(canvas, () => {
      // The mark lies under the lines, which it would cut.
      if (this.highlighted) this.renderer.drawHighlighted(canvas, this.highlighted)
      this.renderer.drawData(canvas)
    })
    // Outside the clipping, so that a circle around a point at the edge is not cut off.
    this.renderer.drawCircles(canvas)
    for (const renderer of axisRenderers) renderer.renderAxisLabels(canvas)
    this.renderer.drawValues(canvas, this.valueDigits)
    this.legendRenderer.renderLegend(canvas)
  }

  /**
   * Both have to be prepared together, as they share the x axis and the view port.
   */
  private prepareTransformers(): void {
    const { xAxis, axes } = this.chart
    this.transformers.LEFT.prepare(xAxis, axes.LEFT)
    this.transformers.RIGHT.prepare(xAxis, axes.RIGHT)
  }

  private inContent({ context }: ChartCanvas, draw: () => void): void {
    const { contentLeft, contentTop, contentWidth, contentHeight } = this.chart.viewPortHandler
    // A clip can only be narrowed, so restoring the saved state is what lets circles and labels
    // reach beyond the content again.
    context.save()
    context.beginPath()
    // A line along the edge is seen at its whole width.
    context.rect(contentLeft - 1, contentTop - 1, contentWidth + 2, contentHeight + 2)
    context.clip()
    draw()
    context.restore()
  }
}
