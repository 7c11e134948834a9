import type { Animator } from '#packages/plumo_my_chart/mp/core/animator.ts'
import type { XAxis } from '#packages/plumo_my_chart/mp/core/axis/x_axis.ts'
import type { ChartData } from '#packages/plumo_my_chart/mp/core/data/chart_data.ts'
import type { Legend } from '#packages/plumo_my_chart/mp/core/legend/legend.ts'
import { LegendRenderer } from '#packages/plumo_my_chart/mp/core/render/legend_renderer.ts'
import type { ChartCanvas, TextRuler } from '#packages/plumo_my_chart/mp/core/utils/chart_canvas.ts'
import { getDecimals } from '#packages/plumo_my_chart/mp/core/utils/utils.ts'
import type { ViewPortHandler } from '#packages/plumo_my_chart/mp/core/view_port.ts'

/** The parts of a chart. */
export interface ChartParts<Data extends ChartData = ChartData> {
  readonly data: Data
  readonly animator: Animator
  readonly viewPortHandler: ViewPortHandler
  readonly xAxis: XAxis
  readonly legend: Legend
  /** The height that stays empty below the chart. */
  readonly outsideBottomOffset: number
}

/** The least room around the content. */
export const minOffset = 30

const noData = { text: 'No chart data available.', textSize: 12, textColor: '#000', typeface: null }

/** Lays a chart out and draws it. */
export abstract class ChartPainter {
  readonly legendRenderer: LegendRenderer
  private laidOutFor: ChartCanvas | null = null

  constructor(private readonly parts: ChartParts) {
    this.legendRenderer = new LegendRenderer(parts.viewPortHandler, parts.legend)
  }

  /** The number of decimals of the values that are written beside their points. */
  get valueDigits(): number {
    const { y, entryCount } = this.parts.data
    return getDecimals(entryCount < 2 ? Math.max(Math.abs(y.min), Math.abs(y.max)) : y.max - y.min)
  }

  /** To be called after a change that affects the layout. */
  dropLayout(): void {
    this.laidOutFor = null
  }

  paint(canvas: ChartCanvas): void {
    const { data, viewPortHandler, outsideBottomOffset } = this.parts
    const { width, height } = canvas
    const ownHeight = outsideBottomOffset < height ? height - outsideBottomOffset : height
    canvas.clear()
    if (data.dataSets.length === 0) {
      const top = (ownHeight - canvas.calcTextHeight(noData)) / 2
      canvas.drawText(noData.text, width / 2, top, noData, 'center')
      return
    }
    if (this.laidOutFor !== canvas) {
      viewPortHandler.setChartDimens(width, ownHeight)
      this.legendRenderer.computeLegend(data, canvas)
      this.calculateOffsets(canvas)
      this.laidOutFor = canvas
    }
    this.onPaint(canvas)
  }

  /** Finds the place of the content, so that all labels have room around it. */
  protected abstract calculateOffsets(ruler: TextRuler): void
  protected abstract onPaint(canvas: ChartCanvas): void
}
