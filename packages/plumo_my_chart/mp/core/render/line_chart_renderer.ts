/*
 * Paints the data sets of a line chart from the points in sight. Lines, areas, circles and values
 * start from the same selection, which is cut short by phaseX, while phaseY scales the height of
 * each point. Lines and areas keep the neighbours just outside of the content so that they run up
 * to its edge; circles and values drop them. The places are calculated anew for each drawing call,
 * so they follow zoom and animation without a cache to reset.
 */
import type { Animator } from '#packages/plumo_my_chart/mp/core/animator.ts'
import type { AxisDependency, YAxis } from '#packages/plumo_my_chart/mp/core/axis/y_axis.ts'
import type { LineData } from '#packages/plumo_my_chart/mp/core/data/chart_data.ts'
import type { LineDataSet } from '#packages/plumo_my_chart/mp/core/data_set/line_data_set.ts'
import type { Highlight } from '#packages/plumo_my_chart/mp/core/highlight/highlight.ts'
import { MPPointD } from '#packages/plumo_my_chart/mp/core/poolable/point.ts'
import { getFillLinePosition } from '#packages/plumo_my_chart/mp/core/render/fill_line_position.ts'
import type { Transformer } from '#packages/plumo_my_chart/mp/core/transformer/transformer.ts'
import type { ChartCanvas } from '#packages/plumo_my_chart/mp/core/utils/chart_canvas.ts'
import { defaultValueFormatter } from '#packages/plumo_my_chart/mp/core/value_formatter/value_formatter.ts'
import type { ViewPortHandler } from '#packages/plumo_my_chart/mp/core/view_port.ts'

/** The number of visible points from which on values are not written. */
const maxVisibleCount = 155

/**
 * The renderer keeps the provider and reads these at each call instead of copying them, so it
 * draws whatever the provider holds at that moment.
 */
interface Provider {
  readonly data: LineData
  readonly animator: Animator
  readonly viewPortHandler: ViewPortHandler
  readonly axes: Readonly<Record<AxisDependency, YAxis>>
}

/** A point in pixels. */
interface Place {
  /**
   * The position within the values of the data set, not within the list of places, so that colours
   * and values can still be looked up after filtering.
   */
  readonly index: number
  readonly x: number
  readonly y: number
}

/** Draws the data of a line chart: lines, areas, circles, values, and the mark of a selected point. */
export class LineChartRenderer {
  constructor(
    private readonly provider: Provider,
    private readonly transformers: Readonly<Record<AxisDependency, Transformer>>,
  ) {}

  drawData(canvas: ChartCanvas): void {
    for (const dataSet of this.provider.data.dataSets) {
      const places = this.visiblePlaces(dataSet)
      // The area comes first, so that the line lies on top of it.
      if (dataSet.drawFilled) this.drawFill(canvas, dataSet, places)
      this.drawLine(canvas, dataSet, places)
    }
  }

  drawCircles(canvas: ChartCanvas): void {
    for (const [index, dataSet] of this.provider.data.dataSets.entries()) {
      if (!dataSet.drawCircles) continue
      const { circleColors, circleRadius, circleHoleRadius } = dataSet
      // Colours repeat over the data sets: with two of them, sets 0 and 2 share the first. An
      // empty list ends in the fallback, since a remainder by 0 is NaN.
      const color = circleColors[index % circleColors.length] ?? ''
      for (const { x, y } of this.placesInBounds(dataSet)) {
        canvas.drawCircle(x, y, circleRadius, color)
        // The hole is a white circle on top. One as large as the circle would hide it, so it is
        // left out.
        if (circleHoleRadius < circleRadius) canvas.drawCircle(x, y, circleHoleRadius, '#fff')
      }
    }
  }

  /** `digits`: the number of decimals for data sets without a formatter of their own. */
  drawValues(canvas: ChartCanvas, digits: number): void {
    const { data, viewPortHandler } = this.provider
    // The limit grows with the horizontal zoom: values stop at 155 entries at a scale of 1, and at
    // 310 at a scale of 2.
    if (data.entryCount >= maxVisibleCount * viewPortHandler.matrixTouch.scaleX) return
    for (const dataSet of data.dataSets) {
      if (!dataSet.drawValues) continue
      const format = dataSet.valueFormatter ?? defaultValueFormatter(digits)
      const { valueTextSize: textSize, valueTextColor: textColor } = dataSet
      const style = { textSize, textColor, typeface: null }
      // The text is raised by its own height and a gap, which is wider where a circle surrounds
      // the point.
      const room = canvas.calcTextHeight(style) + (dataSet.drawCircles ? 14 : 7)
      for (const { index, x, y } of this.placesInBounds(dataSet)) {
        canvas.drawText(format(dataSet.values[index]?.y ?? 0), x, y - room, style, 'center')
      }
    }
  }

  drawHighlighted(canvas: ChartCanvas, { dataSetIndex, x, y }: Highlight): void {
    const { data, animator, viewPortHandler } = this.provider
    const dataSet = data.dataSets[dataSetIndex]
    const index = dataSet?.getEntryIndex(x, y) ?? -1
    const entry = dataSet?.values[index]
    // An unknown data set or an index of -1 has no entry and draws nothing. Nor does a point that
    // the animation has not reached: of 10 values at a phaseX of 0.5, those from index 5 on are
    // skipped.
    if (!dataSet || !entry || index >= dataSet.values.length * animator.phaseX) return
    const place = this.placeOf(dataSet, index)
    const { highLightColor: color, highlightLineWidth: width } = dataSet
    const { contentTop, contentBottom, contentLeft, contentRight } = viewPortHandler
    if (dataSet.drawVerticalHighlightIndicator) {
      canvas.drawVerticalLine(place.x, contentTop, contentBottom, width, color)
    }
    if (dataSet.drawHorizontalHighlightIndicator) {
      canvas.drawHorizontalLine(contentLeft, contentRight, place.y, width, color)
    }
  }

  private drawLine({ context }: ChartCanvas, dataSet: LineDataSet, places: readonly Place[]): void {
    context.lineWidth = dataSet.lineWidth
    // Below its values, like a grid line, so that a flat line covers rows of pixels and no parts of them.
    const below = dataSet.lineWidth / 2
    if (dataSet.colors.length === 1) {
      context.strokeStyle = dataSet.colorAt(0)
      context.beginPath()
      // On an empty path the first lineTo only sets the starting point, so no moveTo is needed.
      for (const { x, y } of places) context.lineTo(x, y + below)
      context.stroke()
      return
    }
    // A path has a single stroke style, so with several colours each segment is stroked on its
    // own, in the colour of the point where it starts.
    for (const [at, { index, x, y }] of places.entries()) {
      const next = places[at + 1]
      if (!next) break
      context.strokeStyle = dataSet.colorAt(index)
      context.beginPath()
      context.moveTo(x, y + below)
      context.lineTo(next.x, next.y + below)
      context.stroke()
    }
  }

  private drawFill({ context }: ChartCanvas, dataSet: LineDataSet, places: readonly Place[]): void {
    const [first, last] = [places[0], places.at(-1)]
    if (!first || !last) return
    const { data, axes } = this.provider
    const end = getFillLinePosition(dataSet.y, data.y, {
      min: Math.min(axes.LEFT.axisMinimum, axes.RIGHT.axisMinimum),
      max: Math.max(axes.LEFT.axisMaximum, axes.RIGHT.axisMaximum),
    })
    const base = this.transformers[dataSet.axisDependency].yToPixel(end)
    context.beginPath()
    // The outline begins and ends on the base, and fill closes it along there.
    context.moveTo(first.x, base)
    for (const { x, y } of places) context.lineTo(x, y)
    context.lineTo(last.x, base)
    context.globalAlpha = dataSet.fillAlpha
    context.fillStyle = dataSet.fillColor
    context.fill()
    // The line is drawn next on the same context and sets no alpha itself, so it would come out as
    // faint as the area.
    context.globalAlpha = 1
  }

  /**
   * The points from the last one before the visible part to the first one after it, as far as the
   * animation has shown them.
   */
  private visiblePlaces(dataSet: LineDataSet): Place[] {
    const { viewPortHandler, animator } = this.provider
    if (dataSet.values.length === 0) return []
    const xAt = (pixel: number) => {
      const value = this.transformers.LEFT.getValuesByTouchPoint(pixel, 0)
      // Recycling changes the owner but not the coordinates, so x can still be read until the pool
      // hands the point out again.
      MPPointD.recycleInstance(value)
      return value.x
    }
    const first = dataSet.getEntryIndex(xAt(viewPortHandler.contentLeft), undefined, 'DOWN')
    const last = dataSet.getEntryIndex(xAt(viewPortHandler.contentRight), undefined, 'UP')
    // With first 3, last 11 and a phaseX of 0.5 there are 4 steps, which gives points 3 to 7. At a
    // phase of 0 the first point alone remains.
    const steps = Math.trunc((last - first) * animator.phaseX)
    return Array.from({ length: steps + 1 }, (_, step) => this.placeOf(dataSet, first + step))
  }

  private placesInBounds(dataSet: LineDataSet): Place[] {
    const { viewPortHandler } = this.provider
    return this.visiblePlaces(dataSet).filter(
      ({ x, y }) => viewPortHandler.isInBoundsX(x) && viewPortHandler.isInBoundsY(y),
    )
  }

  /**
   * The phase is applied to the value before its conversion to pixels, so points rise from the
   * zero of their axis: a y of 8 at a phaseY of 0.25 is placed like 2.
   */
  private placeOf({ values, axisDependency }: LineDataSet, index: number): Place {
    const { x, y } = values[index] ?? { x: Number.NaN, y: Number.NaN }
    const transformer = this.transformers[axisDependency]
    return {
      index,
      x: transformer.xToPixel(x),
      y: transformer.yToPixel(y * this.provider.animator.phaseY),
    }
  }
}
