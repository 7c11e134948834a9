/**
 * An affine transform without rotation: scale, then translation. In 64-bit numbers, since x values
 * may be times in milliseconds.
 */

export interface Matrix {
  readonly scaleX: number
  readonly scaleY: number
  readonly transX: number
  readonly transY: number
}

export const identity: Matrix = { scaleX: 1, scaleY: 1, transX: 0, transY: 0 }

/** First `matrix`, then `next`. */
export const postConcat = (matrix: Matrix, next: Matrix): Matrix => ({
  scaleX: matrix.scaleX * next.scaleX,
  scaleY: matrix.scaleY * next.scaleY,
  transX: matrix.transX * next.scaleX + next.transX,
  transY: matrix.transY * next.scaleY + next.transY,
})

/** The point (x, y) keeps its place. */
export const scaleAbout = (scaleX: number, scaleY: number, x: number, y: number): Matrix => ({
  scaleX,
  scaleY,
  transX: x - scaleX * x,
  transY: y - scaleY * y,
})
