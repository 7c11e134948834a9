import type { XAxis } from '#packages/plumo_my_chart/mp/core/axis/x_axis.ts'
import type { YAxis } from '#packages/plumo_my_chart/mp/core/axis/y_axis.ts'
import { MPPointF } from '#packages/plumo_my_chart/mp/core/poolable/point.ts'
import type { RadarWeb } from '#packages/plumo_my_chart/mp/core/render/radar_web.ts'
import {
  type ChartCanvas,
  shortenText,
  type TextRuler,
} from '#packages/plumo_my_chart/mp/core/utils/chart_canvas.ts'
import type { ViewPortHandler } from '#packages/plumo_my_chart/mp/core/view_port.ts'

/** How far the names of the rings reach over the first spoke. */
const overlap = 10
/** The most room that long names take from the web on each side, as a part of the chart's height. */
const mostRoom = 0.2
/** Half of the least distance between names to the left and to the right of the first spoke. */
const middleMargin = 3

interface SpokeLabel {
  readonly text: string
  /** The middle of the text. */
  readonly x: number
  readonly top: number
}

/** Names the spokes of a radar chart around its web, and the rings along the first spoke. */
export class RadarLabelRenderer {
  private spokeLabels: readonly SpokeLabel[] = []

  constructor(
    private readonly viewPortHandler: ViewPortHandler,
    private readonly web: RadarWeb,
    private readonly xAxis: XAxis,
    private readonly yAxis: YAxis,
  ) {}

  /** Finds the room that the names of the spokes need around the web. */
  computeSize(ruler: TextRuler): void {
    const { xAxis, viewPortHandler } = this
    const widths = this.spokeNames().map((name) => ruler.calcTextWidth(name, xAxis))
    xAxis.labelWidth = Math.min(viewPortHandler.chartHeight * mostRoom, Math.max(0, ...widths))
    xAxis.labelHeight = ruler.calcTextHeight(xAxis)
  }

  /** To be called when the web has its place. What is longer than the room beside it is shortened. */
  placeSpokeLabels(ruler: TextRuler): void {
    const { web, xAxis } = this
    this.spokeLabels = this.spokeNames().map((name, spoke) => {
      const place = web.placeAt(web.radius + xAxis.labelWidth / 2, spoke)
      const { left, right } = this.roomAt(place)
      const text = shortenText(name, right - left, xAxis, ruler)
      const half = ruler.calcTextWidth(text, xAxis) / 2
      const x = Math.max(left + half, Math.min(place.x, right - half))
      const top = place.y - xAxis.labelHeight / 2
      MPPointF.recycleInstance(place)
      return { text, x, top }
    })
  }

  drawSpokeLabels(canvas: ChartCanvas): void {
    if (!this.xAxis.showsLabels) return
    for (const { text, x, top } of this.spokeLabels) {
      canvas.drawText(text, x, top, this.xAxis, 'center')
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

  /** A name beside the first spoke's line stays on its side, between the web and the chart's edge. */
  private roomAt({ x, y }: MPPointF): { readonly left: number; readonly right: number } {
    const { web, xAxis, viewPortHandler } = this
    const { chartWidth } = viewPortHandler
    const center = viewPortHandler.getContentCenter()
    const { x: middle } = center
    const height = Math.max(0, Math.abs(y - center.y) - xAxis.labelHeight / 2)
    MPPointF.recycleInstance(center)
    const halfOfWeb = Math.sqrt(Math.max(0, web.radius ** 2 - height ** 2))
    const margin = Math.max(middleMargin, halfOfWeb)
    if (Math.abs(x - middle) < 1) return { left: 0, right: chartWidth }
    return x > middle
      ? { left: middle + margin, right: chartWidth }
      : { left: 0, right: middle - margin }
  }

  private spokeNames(): string[] {
    return Array.from({ length: this.web.spokeCount }, (_, spoke) =>
      this.xAxis.getFormattedLabel(spoke),
    )
  }
}
