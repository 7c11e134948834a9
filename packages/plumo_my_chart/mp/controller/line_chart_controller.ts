import { Controller } from '#packages/plumo_my_chart/mp/controller/controller.ts'
import { YAxis } from '#packages/plumo_my_chart/mp/core/axis/y_axis.ts'
import type { LineData } from '#packages/plumo_my_chart/mp/core/data/chart_data.ts'
import { equalTo, type Highlight } from '#packages/plumo_my_chart/mp/core/highlight/highlight.ts'
import type { LegendEntry } from '#packages/plumo_my_chart/mp/core/legend/legend.ts'
import { LineChartPainter } from '#packages/plumo_my_chart/mp/painter/line_chart_painter.ts'

export class LineChartController extends Controller {
  readonly axes = { LEFT: new YAxis('LEFT'), RIGHT: new YAxis('RIGHT') }
  readonly outsideBottomOffset = 17
  protected override readonly painter: LineChartPainter

  constructor(readonly data: LineData) {
    super()
    this.painter = new LineChartPainter(this)
  }

  override appear(): void {
    this.animator.animateX(300)
  }

  legendEntryAt(x: number, y: number): LegendEntry | undefined {
    return this.painter.legendRenderer.entryAt(x, y)
  }

  /**
   * Marks the point at this place and returns it. Removes the mark where there is no point, or
   * where the point is marked already.
   */
  tap(x: number, y: number): Highlight | null {
    const found = this.painter.highlighter.getHighlight(x, y)
    const next = equalTo(found, this.painter.highlighted) ? null : found
    this.highlightValue(next)
    return next
  }

  /**
   * Marks the point at this place and returns it if it is a new one. Without a point the mark
   * stays.
   */
  moveTo(x: number, y: number): Highlight | null {
    const found = this.painter.highlighter.getHighlight(x, y)
    if (!found || equalTo(found, this.painter.highlighted)) return null
    this.highlightValue(found)
    return found
  }

  /** Marks the next or the previous point of the marked line; without a mark, the end of a line. */
  step(by: 1 | -1): Highlight | null {
    const { dataSets } = this.data
    const marked = this.painter.highlighted
    const dataSetIndex =
      marked?.dataSetIndex ?? dataSets.findIndex(({ values }) => values.length > 0)
    const values = dataSets[dataSetIndex]?.values ?? []
    const start = by === 1 ? -1 : values.length
    const from = marked ? values.findIndex(({ x }) => x === marked.x) : start
    const entry = values[from + by]
    if (!entry) return null
    const next = { dataSetIndex, x: entry.x, y: entry.y }
    this.highlightValue(next)
    return next
  }

  highlightValue(highlight: Highlight | null): void {
    this.painter.highlighted = highlight
    this.draw()
  }

  /** Zooms about the point (x, y) of the view. */
  zoom(scaleX: number, scaleY: number, x: number, y: number): void {
    const { contentLeft, contentBottom } = this.viewPortHandler
    this.viewPortHandler.zoom(scaleX, scaleY, x - contentLeft, y - contentBottom)
    this.painter.dropLayout()
    this.draw()
  }
}
