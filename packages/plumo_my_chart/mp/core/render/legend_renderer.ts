import type { ChartData } from '#packages/plumo_my_chart/mp/core/data/chart_data.ts'
import type { Legend, LegendEntry } from '#packages/plumo_my_chart/mp/core/legend/legend.ts'
import { FSize } from '#packages/plumo_my_chart/mp/core/poolable/size.ts'
import {
  type ChartCanvas,
  calcTextSize,
  type TextRuler,
} from '#packages/plumo_my_chart/mp/core/utils/chart_canvas.ts'
import type { ViewPortHandler } from '#packages/plumo_my_chart/mp/core/view_port.ts'

/** The most of a chart's height that its legend may take. */
const maxSizePercent = 0.95

interface Place {
  readonly entry: LegendEntry
  /** Offsets from the start of the line: where the form begins, and where the name ends. */
  readonly start: number
  readonly end: number
}

/** Names the data sets of a chart, lays their names out and draws them. */
export class LegendRenderer {
  private places: readonly Place[] = []
  private lineWidth = 0
  private lineHeight = 0
  /** Below 1 where the names would not fit on the line. */
  private scale = 1

  constructor(
    private readonly viewPortHandler: ViewPortHandler,
    private readonly legend: Legend,
  ) {}

  /** The height that the legend takes from the content, with `gap` between them. */
  heightBelow(gap: number): number {
    const { enabled, drawInside, yOffset } = this.legend
    if (!enabled || drawInside) return 0
    const most = this.viewPortHandler.chartHeight * maxSizePercent
    return Math.min(this.lineHeight + yOffset + gap, most)
  }

  computeLegend(data: ChartData, ruler: TextRuler): void {
    const { legend } = this
    legend.entries = data.dataSets.flatMap(({ colors, label, values }, dataSetIndex) => {
      const shown = legend.alwaysDisplayed ? colors : colors.slice(0, values.length)
      return shown.map((formColor, index) => ({
        dataSetIndex,
        label: index === shown.length - 1 ? label : null,
        formColor,
      }))
    })
    let x = 0
    this.places = legend.entries.map((entry) => {
      const start = x
      let end = start + legend.formSize
      if (entry.label !== null) {
        const size = calcTextSize(ruler, entry.label, legend)
        end += legend.formToTextSpace + size.width
        FSize.recycleInstance(size)
      }
      x = end + (entry.label === null ? legend.stackSpace : legend.xEntrySpace)
      return { entry, start, end }
    })
    this.lineWidth = this.places.at(-1)?.end ?? 0
    this.lineHeight = ruler.calcTextHeight(legend)
    this.scale = Math.min(1, this.viewPortHandler.chartWidth / this.lineWidth)
  }

  renderLegend(canvas: ChartCanvas): void {
    const { legend, scale, left, middle } = this
    if (!legend.enabled) return
    const style = {
      textSize: legend.textSize * scale,
      textColor: legend.textColor,
      typeface: legend.typeface,
    }
    const labelTop = middle + legend.legendMargin + 1 - (this.lineHeight * scale) / 2
    for (const { entry, start } of this.places) {
      const x = left + start * scale
      this.drawForm(canvas, x, entry.formColor)
      if (entry.label === null) continue
      const labelLeft = x + (legend.formSize + legend.formToTextSpace) * scale
      canvas.drawText(entry.label, labelLeft, labelTop, style)
    }
  }

  /** The entry whose form or name lies there. */
  entryAt(x: number, y: number): LegendEntry | undefined {
    const { legend, scale, left, middle } = this
    // As high as a finger needs it, with the form in the middle.
    const top = middle - legend.formSize
    const bottom = middle + 2 * legend.formSize + 6
    if (!legend.enabled || y <= top || y >= bottom) return undefined
    const isAt = ({ start, end }: Place) => x > left + start * scale && x < left + end * scale + 3
    return this.places.find(isAt)?.entry
  }

  private drawForm(canvas: ChartCanvas, x: number, color: string): void {
    const { legend, middle } = this
    const size = legend.formSize * this.scale
    if (legend.shape === 'CIRCLE') {
      canvas.drawCircle(x + size / 2, middle + legend.legendMargin, size / 2, color)
    } else if (legend.shape !== 'NONE') {
      const thickness = legend.shape === 'LINE' ? legend.formLineWidth : size
      canvas.drawHorizontalLine(x, x + size, middle - thickness / 2, thickness, color)
    }
  }

  /** The middle of the line, before `legendMargin` moves the entries. */
  private get middle(): number {
    return this.viewPortHandler.chartHeight - 2 * this.legend.yOffset - this.lineHeight / 2
  }

  /** The left end of the line: aligned with the content, but never outside of the chart. */
  private get left(): number {
    const { contentLeft, contentRight, chartWidth } = this.viewPortHandler
    const { xOffset, horizontalAlignment } = this.legend
    const width = this.lineWidth * this.scale
    const wanted = {
      LEFT: contentLeft + xOffset,
      CENTER: (contentLeft + contentRight - width) / 2 + xOffset,
      RIGHT: contentRight - xOffset - width,
    }
    return Math.max(0, Math.min(wanted[horizontalAlignment], chartWidth - width))
  }
}
