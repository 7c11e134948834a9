/*
 * Tells how much width the y labels need, and draws the axis line, horizontal grid lines and
 * labels. The dependency of the axis decides the edge of the content, the direction of the margin
 * and the alignment of the text. Heights come from the transformer, which has to be prepared
 * before anything is drawn, whereas the width is needed earlier, to find the content's place.
 */
import type { YAxis } from '#packages/plumo_my_chart/mp/core/axis/y_axis.ts'
import type { Bounds } from '#packages/plumo_my_chart/mp/core/data_set/data_set.ts'
import { AxisRenderer } from '#packages/plumo_my_chart/mp/core/render/axis_renderer.ts'
import type { ChartCanvas, TextRuler } from '#packages/plumo_my_chart/mp/core/utils/chart_canvas.ts'

/** Draws a y axis of a line chart; its labels stand beside the content, on its side. */
export class YAxisRenderer extends AxisRenderer<YAxis> {
  protected override get scale(): number {
    return this.viewPortHandler.matrixTouch.scaleY
  }

  protected override visibleRange(): Bounds {
    return this.visibleCorners().y
  }

  /** Beside the content, for the labels. */
  getRequiredWidthSpace(ruler: TextRuler): number {
    const { axis } = this
    if (!axis.showsLabels) return 0
    // Without entries the maximum is measured instead, as Math.max of no labels would be
    // -Infinity.
    const values = axis.entries.length > 0 ? axis.entries : [axis.axisMaximum]
    const labels = values.map((value) => axis.getFormattedLabel(value))
    // The offset counts on both sides of the widest label: a width of 24 and an offset of 5 need
    // 34.
    return Math.max(...labels.map((label) => ruler.calcTextWidth(label, axis))) + 2 * axis.xOffset
  }

  override renderAxisLine(canvas: ChartCanvas): void {
    const { enabled, drawAxisLine, axisLineWidth, axisLineColor } = this.axis
    if (!enabled || !drawAxisLine) return
    const { contentTop, contentBottom } = this.viewPortHandler
    canvas.drawVerticalLine(this.edge, contentTop, contentBottom, axisLineWidth, axisLineColor)
  }

  override renderGridLines(canvas: ChartCanvas): void {
    const { enabled, drawGridLines, gridLineWidth, gridColor, entries } = this.axis
    if (!enabled || !drawGridLines) return
    const { contentLeft, contentRight } = this.viewPortHandler
    for (const value of entries) {
      const y = this.transformer.yToPixel(value)
      canvas.drawHorizontalLine(contentLeft, contentRight, y, gridLineWidth, gridColor)
    }
  }

  override renderAxisLabels(canvas: ChartCanvas): void {
    const { axis } = this
    if (!axis.showsLabels) return
    const isLeft = axis.axisDependency === 'LEFT'
    // The margin leads away from the content, and the text is aligned so that it grows in the same
    // direction.
    const x = this.edge + (isLeft ? -axis.labelMargin : axis.labelMargin)
    const height = canvas.calcTextHeight(axis)
    for (const value of axis.entries) {
      // Centres the label on its grid line: at pixel 120, a height of 12 puts the upper edge at
      // 114.
      const top = this.transformer.yToPixel(value) - height / 2
      canvas.drawText(axis.getFormattedLabel(value), x, top, axis, isLeft ? 'right' : 'left')
    }
  }

  private get edge(): number {
    const { contentLeft, contentRight } = this.viewPortHandler
    return this.axis.axisDependency === 'LEFT' ? contentLeft : contentRight
  }
}
