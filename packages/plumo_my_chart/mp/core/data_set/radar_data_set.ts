import { DataSet } from '#packages/plumo_my_chart/mp/core/data_set/data_set.ts'

/** One polygon: a value for each spoke of the web, from the top clockwise. */
export class RadarDataSet extends DataSet {
  constructor(values: readonly number[], label: string) {
    super(
      values.map((y, x) => ({ x, y })),
      label,
    )
  }
}
