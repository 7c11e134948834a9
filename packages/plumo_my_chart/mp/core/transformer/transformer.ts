import type { AxisBase } from '#packages/plumo_my_chart/mp/core/axis/axis_base.ts'
import { MPPointD } from '#packages/plumo_my_chart/mp/core/poolable/point.ts'
import { identity, type Matrix, postConcat } from '#packages/plumo_my_chart/mp/core/utils/matrix.ts'
import type { ViewPortHandler } from '#packages/plumo_my_chart/mp/core/view_port.ts'

/** Maps values of one y axis and the x axis to pixels of the chart, and back. */
export class Transformer {
  private valueToPixel: Matrix = identity

  constructor(private readonly viewPortHandler: ViewPortHandler) {}

  /** To be called whenever an axis or the view port has changed. */
  prepare(xAxis: AxisBase, yAxis: AxisBase): void {
    const { contentWidth, contentHeight, contentLeft, contentBottom, matrixTouch } =
      this.viewPortHandler
    const scaleX = perUnit(contentWidth, xAxis.axisRange)
    const scaleY = -perUnit(contentHeight, yAxis.axisRange)
    const inContent = {
      scaleX,
      scaleY,
      transX: -xAxis.axisMinimum * scaleX,
      transY: -yAxis.axisMinimum * scaleY,
    }
    const offset = { ...identity, transX: contentLeft, transY: contentBottom }
    this.valueToPixel = postConcat(postConcat(inContent, matrixTouch), offset)
  }

  xToPixel(x: number): number {
    return x * this.valueToPixel.scaleX + this.valueToPixel.transX
  }

  yToPixel(y: number): number {
    return y * this.valueToPixel.scaleY + this.valueToPixel.transY
  }

  getPixelForValues(x: number, y: number): MPPointD {
    return MPPointD.getInstance(this.xToPixel(x), this.yToPixel(y))
  }

  getValuesByTouchPoint(x: number, y: number): MPPointD {
    const { scaleX, scaleY, transX, transY } = this.valueToPixel
    return MPPointD.getInstance((x - transX) / scaleX, (y - transY) / scaleY)
  }
}

/** No pixels for an axis without any range. */
function perUnit(pixels: number, range: number): number {
  const scale = pixels / range
  return Number.isFinite(scale) ? scale : 0
}
