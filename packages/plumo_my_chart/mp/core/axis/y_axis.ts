/*
 * Spans the values of a y axis, leaving a tenth of their range free at each end that was not set.
 */
import { AxisBase } from '#packages/plumo_my_chart/mp/core/axis/axis_base.ts'

export type AxisDependency = 'LEFT' | 'RIGHT'

/** Above and below the data, in parts of their range. */
const space = 0.1

export class YAxis extends AxisBase {
  override yOffset = 0

  constructor(readonly axisDependency: AxisDependency) {
    super()
  }

  override calculate(dataMin: number, dataMax: number): void {
    const isFlat = dataMin === dataMax
    const min = isFlat ? dataMin - 1 : dataMin
    const max = isFlat ? dataMax + 1 : dataMax
    // Data from 0 to 10 span -1 to 11; flat data at 5 widen to 4 and 6 first, then span 3.8 to
    // 6.2.
    const room = (max - min) * space
    if (!this.hasCustomMinimum) this.axisMinimum = min - room
    if (!this.hasCustomMaximum) this.axisMaximum = max + room
  }
}
