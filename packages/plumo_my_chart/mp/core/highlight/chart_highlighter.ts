/** Hit testing: finds the point of a line chart under a finger. */

import type { AxisDependency } from '#packages/plumo_my_chart/mp/core/axis/y_axis.ts'
import type { LineData } from '#packages/plumo_my_chart/mp/core/data/chart_data.ts'
import type { Highlight } from '#packages/plumo_my_chart/mp/core/highlight/highlight.ts'
import { MPPointD } from '#packages/plumo_my_chart/mp/core/poolable/point.ts'
import type { Transformer } from '#packages/plumo_my_chart/mp/core/transformer/transformer.ts'

/** In pixels; what lies further away is not meant. */
const maxHighlightDistance = 100

interface Candidate extends Highlight {
  readonly axis: AxisDependency
  readonly xPx: number
  readonly yPx: number
}

export class ChartHighlighter {
  constructor(
    private readonly data: LineData,
    private readonly transformers: Readonly<Record<AxisDependency, Transformer>>,
  ) {}

  /**
   * The point nearest to the finger, among the points at the nearest x, and only on the axis that
   * has one at the nearest height.
   */
  getHighlight(x: number, y: number): Highlight | null {
    const touched = this.transformers.LEFT.getValuesByTouchPoint(x, y)
    const highlights = this.getHighlightsAtXValue(touched.x)
    MPPointD.recycleInstance(touched)
    const heightTo = (axis: AxisDependency) =>
      Math.min(...highlights.filter((at) => at.axis === axis).map(({ yPx }) => Math.abs(yPx - y)))
    const axis = heightTo('LEFT') < heightTo('RIGHT') ? 'LEFT' : 'RIGHT'
    let closest: Highlight | null = null
    let distance = maxHighlightDistance
    for (const highlight of highlights) {
      const own = Math.hypot(highlight.xPx - x, highlight.yPx - y)
      if (highlight.axis !== axis || own >= distance) continue
      closest = highlight
      distance = own
    }
    return closest
  }

  private getHighlightsAtXValue(xValue: number): Candidate[] {
    return this.data.dataSets.flatMap((dataSet, dataSetIndex) => {
      const nearest = dataSet.getEntryForXValue(xValue)
      if (!nearest) return []
      const axis = dataSet.axisDependency
      return dataSet.getEntriesForXValue(nearest.x).map(({ x, y }) => {
        const pixel = this.transformers[axis].getPixelForValues(x, y)
        const highlight = { dataSetIndex, x, y, xPx: pixel.x, yPx: pixel.y, axis }
        MPPointD.recycleInstance(pixel)
        return highlight
      })
    })
  }
}
