/*
 * Draws a radar chart with places that the web calculates from a distance and a spoke. The rings
 * follow the entries of the y axis and are not animated, whereas polygons and values share the
 * same animated places, so that each text moves along with its corner. Points whose coordinates
 * are read here go back to the pool right afterwards.
 */
import type { Animator } from '#packages/plumo_my_chart/mp/core/animator.ts'
import type { YAxis } from '#packages/plumo_my_chart/mp/core/axis/y_axis.ts'
import type { RadarData } from '#packages/plumo_my_chart/mp/core/data/chart_data.ts'
import type { RadarDataSet } from '#packages/plumo_my_chart/mp/core/data_set/radar_data_set.ts'
import { MPPointF } from '#packages/plumo_my_chart/mp/core/poolable/point.ts'
import { lineTo, type RadarWeb } from '#packages/plumo_my_chart/mp/core/render/radar_web.ts'
import type { ChartCanvas } from '#packages/plumo_my_chart/mp/core/utils/chart_canvas.ts'
import { defaultValueFormatter } from '#packages/plumo_my_chart/mp/core/value_formatter/value_formatter.ts'

const webColor = '#eaeaea'
/**
 * Canvas alpha runs from 0 to 1, so this is about 0.39.
 */
const webAlpha = 100 / 255
/** The space between a value and its point. */
const valueMargin = 5

/** Draws the web of a radar chart, a polygon for each data set, and the values at its corners. */
export class RadarChartRenderer {
  constructor(
    private readonly data: RadarData,
    private readonly animator: Animator,
    private readonly yAxis: YAxis,
    private readonly web: RadarWeb,
  ) {}

  drawWeb({ context }: ChartCanvas): void {
    const { web, yAxis } = this
    const spokes = Array.from({ length: web.spokeCount }, (_, spoke) => spoke)
    context.strokeStyle = webColor
    context.globalAlpha = webAlpha
    context.lineWidth = 1
    context.beginPath()
    for (const spoke of spokes) {
      const center = web.placeAt(0, spoke)
      context.moveTo(center.x, center.y)
      MPPointF.recycleInstance(center)
      lineTo(context, web.placeAt(web.radius, spoke))
    }
    context.stroke()
    // A new path keeps the spokes out of the repeated strokes below, which would darken them too.
    context.beginPath()
    for (const value of yAxis.entries) {
      const distance = web.distanceOf(value)
      const [first = 0, ...others] = spokes
      const start = web.placeAt(distance, first)
      context.moveTo(start.x, start.y)
      MPPointF.recycleInstance(start)
      for (const spoke of others) lineTo(context, web.placeAt(distance, spoke))
      // Joins the last spoke to the first. The next ring starts with its own moveTo, so all rings
      // fit into one path.
      context.closePath()
    }
    // Drawn once for each data set, the rings come out darker than the spokes.
    for (const _ of this.data.dataSets) context.stroke()
    context.globalAlpha = 1
  }

  drawData({ context }: ChartCanvas): void {
    for (const dataSet of this.data.dataSets) {
      context.beginPath()
      for (const index of dataSet.values.keys()) lineTo(context, this.placeOf(dataSet, index))
      context.closePath()
      if (dataSet.drawFilled) {
        context.fillStyle = dataSet.fillColor
        context.globalAlpha = dataSet.fillAlpha
        context.fill()
        context.globalAlpha = 1
        // An opaque area goes without an outline; a translucent one gets it on top.
        if (dataSet.fillAlpha >= 1) continue
      }
      // The polygon is stroked as one path and so has one colour, that of its last value.
      context.strokeStyle = dataSet.colorAt(dataSet.values.length - 1)
      context.lineWidth = dataSet.lineWidth
      context.stroke()
    }
  }

  drawValues(canvas: ChartCanvas, digits: number): void {
    for (const dataSet of this.data.dataSets) {
      if (!dataSet.drawValues) continue
      const format = dataSet.valueFormatter ?? defaultValueFormatter(digits)
      const { valueTextSize: textSize, valueTextColor: textColor } = dataSet
      const style = { textSize, textColor, typeface: null }
      // With a text height of 12, the text is placed 17 pixels above its point.
      const room = canvas.calcTextHeight(style) + valueMargin
      for (const [index, { y }] of dataSet.values.entries()) {
        const place = this.placeOf(dataSet, index)
        canvas.drawText(format(y), place.x, place.y - room, style, 'center')
        MPPointF.recycleInstance(place)
      }
    }
  }

  /** While the chart appears, its polygons grow from the centre and open like a fan. */
  private placeOf({ values }: RadarDataSet, index: number): MPPointF {
    // The spoke may be a fraction: at a phaseX of 0.5, corner 3 lies at 1.5, midway between two
    // spokes. At a phaseY of 0 all corners are at distance 0.
    const { phaseX, phaseY } = this.animator
    const distance = this.web.distanceOf(values[index]?.y ?? 0)
    return this.web.placeAt(distance * phaseY, index * phaseX)
  }
}
