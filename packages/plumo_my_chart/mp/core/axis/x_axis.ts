import { AxisBase } from '#packages/plumo_my_chart/mp/core/axis/axis_base.ts'

/** Where the labels stand. */
export type XAxisPosition = 'TOP' | 'BOTTOM' | 'BOTH_SIDED' | 'TOP_INSIDE' | 'BOTTOM_INSIDE'

export class XAxis extends AxisBase {
  override yOffset = 4
  position: XAxisPosition = 'TOP'
  /** The first and the last label stay between the ends of the axis. */
  avoidFirstLastClipping = false
  /** As large as the largest label. */
  labelWidth = 0
  labelHeight = 0

  override calculate(dataMin: number, dataMax: number): void {
    let min = this.hasCustomMinimum ? this.axisMinimum : dataMin
    let max = this.hasCustomMaximum ? this.axisMaximum : dataMax
    if (min === max) {
      min -= 1
      max += 1
    }
    this.axisMinimum = min
    this.axisMaximum = max
  }
}
