/*
 * Chooses the values at which an axis has labels and leaves the drawing to subclasses. The range
 * is that of the whole axis or, once zoomed in, the part in sight; the result is written to the
 * axis itself. Subclasses supply the scale and the visible range, for which they can convert the
 * corners of the content to values here.
 */
import type { AxisBase } from '#packages/plumo_my_chart/mp/core/axis/axis_base.ts'
import type { Bounds } from '#packages/plumo_my_chart/mp/core/data_set/data_set.ts'
import { MPPointD } from '#packages/plumo_my_chart/mp/core/poolable/point.ts'
import { computeAxisValues } from '#packages/plumo_my_chart/mp/core/render/axis_values.ts'
import type { Transformer } from '#packages/plumo_my_chart/mp/core/transformer/transformer.ts'
import type { ChartCanvas } from '#packages/plumo_my_chart/mp/core/utils/chart_canvas.ts'
import type { ViewPortHandler } from '#packages/plumo_my_chart/mp/core/view_port.ts'

/** Narrower content cannot tell which values it shows. */
const leastContent = 10

export abstract class AxisRenderer<Axis extends AxisBase> {
  constructor(
    protected readonly viewPortHandler: ViewPortHandler,
    protected readonly axis: Axis,
    protected readonly transformer: Transformer,
  ) {}

  /** Chooses the values with labels, of those in sight. */
  computeAxis(): void {
    const { axis, viewPortHandler } = this
    // Both conditions must hold: at a scale of 2 but a content width of 8, the whole axis still
    // counts.
    const isZoomed = this.scale > 1 && viewPortHandler.contentWidth > leastContent
    const { min, max } = isZoomed
      ? this.visibleRange()
      : { min: axis.axisMinimum, max: axis.axisMaximum }
    const values = computeAxisValues(min, max, axis)
    // A range that is zero or infinite yields null, which clears the entries but keeps the
    // previous decimals.
    axis.entries = values?.entries ?? []
    axis.decimals = values?.decimals ?? axis.decimals
  }

  abstract renderAxisLine(canvas: ChartCanvas): void
  abstract renderGridLines(canvas: ChartCanvas): void
  abstract renderAxisLabels(canvas: ChartCanvas): void

  protected abstract readonly scale: number
  protected abstract visibleRange(): Bounds

  /** The values at the lower left and the upper right corner of the content. */
  protected visibleCorners() {
    const { contentLeft, contentRight, contentTop, contentBottom } = this.viewPortHandler
    // Pixels count downwards while values grow upwards, so the bottom edge gives the least y.
    const low = this.transformer.getValuesByTouchPoint(contentLeft, contentBottom)
    const high = this.transformer.getValuesByTouchPoint(contentRight, contentTop)
    const corners = { x: { min: low.x, max: high.x }, y: { min: low.y, max: high.y } }
    // The points go back only after their numbers are copied, because the pool may hand them out
    // again with other coordinates.
    MPPointD.recycleInstance(low)
    MPPointD.recycleInstance(high)
    return corners
  }
}
