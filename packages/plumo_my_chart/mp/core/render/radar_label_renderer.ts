import type { XAxis } from '#packages/plumo_my_chart/mp/core/axis/x_axis.ts'
import type { YAxis } from '#packages/plumo_my_chart/mp/core/axis/y_axis.ts'
import { MPPointF } from '#packages/plumo_my_chart/mp/core/poolable/point.ts'
import type { RadarWeb } from '#packages/plumo_my_chart/mp/core/render/radar_web.ts'
import type { ChartCanvas, TextRuler } from '#packages/plumo_my_chart/mp/core/utils/chart_canvas.ts'

/** How far the names of the rings reach over the first spoke. */
const overlap = 10

/** Names the spokes of a radar chart around its web, and the rings along the first spoke. */
export class RadarLabelRenderer {
  constructor(
    private readonly web: RadarWeb,
    private readonly xAxis: XAxis,
    private readonly yAxis: YAxis,
  ) {}

  computeSize(ruler: TextRuler): void {
    const { xAxis } = this
    xAxis.labelWidth = Math.max(
      0,
      ...this.spokeLabels().map((label) => ruler.calcTextWidth(label, xAxis)),
    )
    xAxis.labelHeight = ruler.calcTextHeight(xAxis)
  }

  drawSpokeLabels(canvas: ChartCanvas): void {
    const { web, xAxis } = this
    if (!xAxis.showsLabels) return
    for (const [spoke, label] of this.spokeLabels().entries()) {
      const place = web.placeAt(web.radius + xAxis.labelWidth / 2, spoke)
      canvas.drawText(label, place.x, place.y - xAxis.labelHeight / 2, xAxis, 'center')
      MPPointF.recycleInstance(place)
    }
  }

  drawRingLabels(canvas: ChartCanvas): void {
    const { web, yAxis } = this
    if (!yAxis.showsLabels) return
    const height = canvas.calcTextHeight(yAxis)
    for (const value of yAxis.entries) {
      const place = web.placeAt(web.distanceOf(value), 0)
      const label = yAxis.getFormattedLabel(value)
      canvas.drawText(label, place.x + overlap, place.y - height, yAxis, 'right')
      MPPointF.recycleInstance(place)
    }
  }

  private spokeLabels(): string[] {
    return Array.from({ length: this.web.spokeCount }, (_, spoke) =>
      this.xAxis.getFormattedLabel(spoke),
    )
  }
}
