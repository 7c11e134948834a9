/** Pooled points: callers recycle them after use. */

import { ObjectPool, Poolable } from '#packages/plumo_my_chart/mp/core/poolable/object_pool.ts'

/** On the chart, in pixels. */
export class MPPointF extends Poolable {
  static readonly pool = new ObjectPool(32, new MPPointF()).setReplenishPercentage(0.5)
  x = 0
  y = 0

  static getInstance(x: number, y: number): MPPointF {
    return Object.assign(MPPointF.pool.get(), { x, y })
  }

  static recycleInstance(point: MPPointF): void {
    MPPointF.pool.recycle(point)
  }

  override instantiate(): this {
    return new MPPointF() as this
  }
}

/** A pooled point, in pixels or in values of the data. */
export class MPPointD extends Poolable {
  static readonly pool = new ObjectPool(64, new MPPointD()).setReplenishPercentage(0.5)
  x = 0
  y = 0

  static getInstance(x: number, y: number): MPPointD {
    return Object.assign(MPPointD.pool.get(), { x, y })
  }

  static recycleInstance(point: MPPointD): void {
    MPPointD.pool.recycle(point)
  }

  override instantiate(): this {
    return new MPPointD() as this
  }
}
