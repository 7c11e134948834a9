import { DataSet } from '#packages/plumo_my_chart/mp/core/data_set/data_set.ts'
import type { Entry } from '#packages/plumo_my_chart/mp/core/entry/entry.ts'

export class LineDataSet<E extends Entry = Entry> extends DataSet<E> {
  /** Marks each point. */
  drawCircles = true
  circleColors: readonly string[] = ['#8ceaff']
  circleRadius = 8
  /** The radius of the white hole in each circle. A hole as large as its circle is not drawn. */
  circleHoleRadius = 4

  /** The lines that cross at a selected point. */
  highLightColor = '#ffbb73'
  highlightLineWidth = 0.5
  drawVerticalHighlightIndicator = true
  drawHorizontalHighlightIndicator = true
}
