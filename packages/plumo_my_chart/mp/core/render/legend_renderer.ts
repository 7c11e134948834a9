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

interface Line {
  readonly places: readonly Place[]
  readonly width: number
  /** Below 1 where a single name is wider than the chart. */
  readonly scale: number
}

/** The distance between two lines, in text heights. */
const lineDistance = 1.5

/** Names the data sets of a chart: on one line, or on several where the names are long. */
export class LegendRenderer {
  private lines: readonly Line[] = []
  private lineHeight = 0

  constructor(
    private readonly viewPortHandler: ViewPortHandler,
    private readonly legend: Legend,
  ) {}

  /** The height that the legend takes from the content, with `gap` between them. */
  heightBelow(gap: number): number {
    const { enabled, drawInside, yOffset } = this.legend
    if (!enabled || drawInside) return 0
    const most = this.viewPortHandler.chartHeight * maxSizePercent
    return Math.min(this.lineHeight - this.shiftOf(0) + yOffset + gap, most)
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
    const { chartWidth } = this.viewPortHandler
    const lines: Place[][] = []
    let x = 0
    for (const entry of legend.entries) {
      let width = legend.formSize
      if (entry.label !== null) {
        const size = calcTextSize(ruler, entry.label, legend)
        width += legend.formToTextSpace + size.width
        FSize.recycleInstance(size)
      }
      if (lines.length === 0 || x + width > chartWidth) {
        lines.push([])
        x = 0
      }
      lines.at(-1)?.push({ entry, start: x, end: x + width })
      x += width + (entry.label === null ? legend.stackSpace : legend.xEntrySpace)
    }
    this.lines = lines.map((places) => {
      const width = places.at(-1)?.end ?? 0
      return { places, width, scale: Math.min(1, chartWidth / width) }
    })
    this.lineHeight = ruler.calcTextHeight(legend)
  }

  renderLegend(canvas: ChartCanvas): void {
    const { legend } = this
    if (!legend.enabled) return
    for (const [index, line] of this.lines.entries()) {
      const { places, scale } = line
      const left = this.leftOf(line)
      const middle = this.middle + this.shiftOf(index)
      const style = {
        textSize: legend.textSize * scale,
        textColor: legend.textColor,
        typeface: legend.typeface,
      }
      const labelTop = middle + legend.legendMargin + 1 - (this.lineHeight * scale) / 2
      for (const { entry, start } of places) {
        const x = left + start * scale
        this.drawForm(canvas, x, middle, legend.formSize * scale, entry.formColor)
        if (entry.label === null) continue
        const labelLeft = x + (legend.formSize + legend.formToTextSpace) * scale
        canvas.drawText(entry.label, labelLeft, labelTop, style)
      }
    }
  }

  /** The entry whose form or name lies there. */
  entryAt(x: number, y: number): LegendEntry | undefined {
    const { legend, lines } = this
    if (!legend.enabled) return undefined
    // As high as a finger needs it, with the form in the middle.
    const reach = (3 * legend.formSize + 6) / 2
    const distances = lines.map((_, index) => {
      return Math.abs(y - (this.middle + this.shiftOf(index) - legend.formSize + reach))
    })
    const nearest = Math.min(...distances)
    const line = lines[distances.indexOf(nearest)]
    if (!line || nearest >= reach) return undefined
    const left = this.leftOf(line)
    const isAt = ({ start, end }: Place) =>
      x > left + start * line.scale && x < left + end * line.scale + 3
    return line.places.find(isAt)?.entry
  }

  private drawForm(
    canvas: ChartCanvas,
    x: number,
    middle: number,
    size: number,
    color: string,
  ): void {
    const { legend } = this
    if (legend.shape === 'CIRCLE') {
      canvas.drawCircle(x + size / 2, middle + legend.legendMargin, size / 2, color)
    } else if (legend.shape !== 'NONE') {
      const thickness = legend.shape === 'LINE' ? legend.formLineWidth : size
      canvas.drawHorizontalLine(x, x + size, middle - thickness / 2, thickness, color)
    }
  }

  /** The middle of the last line, before `legendMargin` moves the entries. */
  private get middle(): number {
    return this.viewPortHandler.chartHeight - 2 * this.legend.yOffset - this.lineHeight / 2
  }

  /** Where a line lies from the last one: 0 or less. */
  private shiftOf(index: number): number {
    return (index + 1 - this.lines.length) * lineDistance * this.lineHeight
  }

  /** The left end of a line: aligned with the content, but never outside of the chart. */
  private leftOf(line: Line): number {
    const { contentLeft, contentRight, chartWidth } = this.viewPortHandler
    const { xOffset, horizontalAlignment } = this.legend
    const width = line.width * line.scale
    const wanted = {
      LEFT: contentLeft + xOffset,
      CENTER: (contentLeft + contentRight - width) / 2 + xOffset,
      RIGHT: contentRight - xOffset - width,
    }
    return Math.max(0, Math.min(wanted[horizontalAlignment], chartWidth - width))
  }
}
