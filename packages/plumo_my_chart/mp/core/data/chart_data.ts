import type { AxisDependency } from '#packages/plumo_my_chart/mp/core/axis/y_axis.ts'
import {
  type Bounds,
  boundsOf,
  type DataSet,
} from '#packages/plumo_my_chart/mp/core/data_set/data_set.ts'
import type { LineDataSet } from '#packages/plumo_my_chart/mp/core/data_set/line_data_set.ts'
import type { RadarDataSet } from '#packages/plumo_my_chart/mp/core/data_set/radar_data_set.ts'

/** The data of a chart. They are immutable: for other values a chart gets other data. */
export class ChartData<Set extends DataSet = DataSet> {
  readonly x: Bounds
  readonly y: Bounds
  /** The number of entries of all sets together. */
  readonly entryCount: number
  /** The number of entries of the longest set. */
  readonly maxEntryCount: number

  constructor(readonly dataSets: readonly Set[]) {
    this.x = boundsOf(dataSets.map(({ x }) => x))
    this.y = boundsOf(dataSets.map(({ y }) => y))
    this.entryCount = dataSets.reduce((sum, { values }) => sum + values.length, 0)
    this.maxEntryCount = Math.max(0, ...dataSets.map(({ values }) => values.length))
  }

  /** An axis without any values takes those of the other. */
  yOf(axis: AxisDependency): Bounds {
    const own = boundsOf(
      this.dataSets.filter(({ axisDependency }) => axisDependency === axis).map(({ y }) => y),
    )
    return own.min <= own.max ? own : this.y
  }
}

export type LineData = ChartData<LineDataSet>
export type RadarData = ChartData<RadarDataSet>
