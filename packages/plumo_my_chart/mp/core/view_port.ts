/** The place of the content within the view, and how far the data are zoomed and moved there. */

import { MPPointF } from '#packages/plumo_my_chart/mp/core/poolable/point.ts'
import {
  identity,
  type Matrix,
  postConcat,
  scaleAbout,
} from '#packages/plumo_my_chart/mp/core/utils/matrix.ts'

const maxScale = 1000

export class ViewPortHandler {
  chartWidth = 0
  chartHeight = 0
  contentLeft = 0
  contentTop = 0
  contentRight = 0
  contentBottom = 0
  /** Moves the data from where they would lie in the content to where they are seen. */
  matrixTouch: Matrix = identity

  get contentWidth(): number {
    return this.contentRight - this.contentLeft
  }

  get contentHeight(): number {
    return this.contentBottom - this.contentTop
  }

  /** The content keeps its distance from the edges. */
  setChartDimens(width: number, height: number): void {
    const right = this.chartWidth - this.contentRight
    const bottom = this.chartHeight - this.contentBottom
    this.chartWidth = width
    this.chartHeight = height
    this.restrainViewPort(this.contentLeft, this.contentTop, right, bottom)
  }

  /** Leaves so much room around the content. */
  restrainViewPort(left: number, top: number, right: number, bottom: number): void {
    this.contentLeft = left
    this.contentTop = top
    this.contentRight = this.chartWidth - right
    this.contentBottom = this.chartHeight - bottom
  }

  getContentCenter(): MPPointF {
    return MPPointF.getInstance(
      (this.contentLeft + this.contentRight) / 2,
      (this.contentTop + this.contentBottom) / 2,
    )
  }

  /** x and y count from the lower left corner of the content; what is there stays there. */
  zoom(scaleX: number, scaleY: number, x: number, y: number): void {
    this.refresh(postConcat(this.matrixTouch, scaleAbout(scaleX, scaleY, x, y)))
  }

  translate(dx: number, dy: number): void {
    const { transX, transY } = this.matrixTouch
    this.refresh({ ...this.matrixTouch, transX: transX + dx, transY: transY + dy })
  }

  /** The data never become smaller than the content, and always fill it. */
  refresh({ scaleX, scaleY, transX, transY }: Matrix): void {
    const x = clamp(scaleX, 1, maxScale)
    const y = clamp(scaleY, 1, maxScale)
    this.matrixTouch = {
      scaleX: x,
      scaleY: y,
      transX: clamp(transX, -this.contentWidth * (x - 1), 0),
      transY: clamp(transY, 0, this.contentHeight * (y - 1)),
    }
  }

  /** Tolerates a pixel beside the content, where rounding may have put a point of its edge. */
  isInBoundsX(x: number): boolean {
    return this.isInBoundsLeft(x) && this.isInBoundsRight(x)
  }

  isInBoundsLeft(x: number): boolean {
    return this.contentLeft <= x + 1
  }

  isInBoundsRight(x: number): boolean {
    return this.contentRight >= hundredths(x) - 1
  }

  isInBoundsY(y: number): boolean {
    return this.contentTop <= y && this.contentBottom >= hundredths(y)
  }
}

const clamp = (value: number, min: number, max: number) => Math.min(max, Math.max(min, value))
const hundredths = (value: number) => Math.trunc(value * 100) / 100
