/*
 * Measures the x labels, then draws the edge lines, marks, vertical grid lines and labels.
 * computeSize leaves the label size in the axis, and labelTops later reads the height from there,
 * so the measuring has to come before the labels are drawn. Marks, grid lines and labels take
 * their positions from visibleEntries, so they agree on which entries are in sight and at which
 * pixel. The transformer has to be prepared for the current view port beforehand.
 */
import type { XAxis } from '#packages/plumo_my_chart/mp/core/axis/x_axis.ts'
import type { Bounds } from '#packages/plumo_my_chart/mp/core/data_set/data_set.ts'
import { AxisRenderer } from '#packages/plumo_my_chart/mp/core/render/axis_renderer.ts'
import type { ChartCanvas, TextRuler } from '#packages/plumo_my_chart/mp/core/utils/chart_canvas.ts'

/** How far a mark reaches to either side of the axis. */
const markLength = 2

/** Draws the x axis of a line chart along the upper or the lower edge of the content, or both. */
export class XAxisRenderer extends AxisRenderer<XAxis> {
  protected override get scale(): number {
    return this.viewPortHandler.matrixTouch.scaleX
  }

  protected override visibleRange(): Bounds {
    return this.visibleCorners().x
  }

  computeSize(ruler: TextRuler): void {
    const { axis } = this
    const labels = axis.entries.map((value) => axis.getFormattedLabel(value))
    // The 0 keeps the width finite when there are no entries, since Math.max of nothing is
    // -Infinity.
    axis.labelWidth = Math.max(0, ...labels.map((label) => ruler.calcTextWidth(label, axis)))
    axis.labelHeight = ruler.calcTextHeight(axis)
  }

  /** With a mark at each label. */
  override renderAxisLine(canvas: ChartCanvas): void {
    const { enabled, drawAxisLine, drawLabels, axisLineWidth, axisLineColor } = this.axis
    if (!enabled) return
    const { contentLeft, contentRight, contentBottom } = this.viewPortHandler
    for (const edge of drawAxisLine ? this.edges() : []) {
      canvas.drawHorizontalLine(contentLeft, contentRight, edge, axisLineWidth, axisLineColor)
    }
    // Marks depend on drawLabels and not on drawAxisLine, so they can stand without a line.
    for (const { x } of drawLabels ? this.visibleEntries() : []) {
      const [from, to] = [contentBottom - markLength, contentBottom + markLength]
      canvas.drawVerticalLine(x, from, to, axisLineWidth, axisLineColor)
    }
  }

  override renderGridLines(canvas: ChartCanvas): void {
    const { enabled, drawGridLines, gridLineWidth, gridColor } = this.axis
    if (!enabled || !drawGridLines) return
    const { contentTop, contentBottom } = this.viewPortHandler
    for (const { x } of this.visibleEntries()) {
      canvas.drawVerticalLine(x, contentTop, contentBottom, gridLineWidth, gridColor)
    }
  }

  override renderAxisLabels(canvas: ChartCanvas): void {
    const { axis } = this
    if (!axis.showsLabels) return
    const tops = this.labelTops()
    for (const { value, x, align } of this.visibleEntries()) {
      const label = axis.getFormattedLabel(value)
      for (const top of tops) canvas.drawText(label, x, top, axis, align)
    }
  }

  private edges(): readonly number[] {
    const { contentTop, contentBottom } = this.viewPortHandler
    const { position } = this.axis
    if (position === 'BOTH_SIDED') return [contentTop, contentBottom]
    // The inside positions share their edge with TOP and BOTTOM; only the labels tell them apart.
    return [position.startsWith('TOP') ? contentTop : contentBottom]
  }

  private labelTops(): readonly number[] {
    const { contentTop, contentBottom } = this.viewPortHandler
    const { labelHeight, labelMargin, position } = this.axis
    // Upper edges of the text line, as drawText expects them. With content from 20 to 220, a label
    // height of 10 and a margin of 4, TOP gives 10, BOTTOM 224, BOTH_SIDED 10 and 220, TOP_INSIDE
    // 30 and BOTTOM_INSIDE 200.
    const tops = {
      TOP: [contentTop - labelHeight],
      BOTTOM: [contentBottom + labelMargin],
      BOTH_SIDED: [contentTop - labelHeight, contentBottom],
      TOP_INSIDE: [contentTop + labelHeight],
      BOTTOM_INSIDE: [contentBottom - 2 * labelHeight],
    }
    return tops[position]
  }

  private visibleEntries() {
    const { entries, avoidFirstLastClipping } = this.axis
    // Turns the outermost labels inwards, so that half of them does not stick out. A single entry
    // is aligned left, since index 0 is tested first.
    const alignOf = (index: number): CanvasTextAlign => {
      if (!avoidFirstLastClipping) return 'center'
      if (index === 0) return 'left'
      return index === entries.length - 1 ? 'right' : 'center'
    }
    // The filter comes last, so that the index counts all entries: when the first one is moved out
    // of sight, the next keeps its centred label.
    return entries
      .map((value, index) => ({
        value,
        x: this.transformer.xToPixel(value),
        align: alignOf(index),
      }))
      .filter(({ x }) => this.viewPortHandler.isInBoundsX(x))
  }
}
