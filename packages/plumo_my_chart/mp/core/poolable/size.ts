import { ObjectPool, Poolable } from '#packages/plumo_my_chart/mp/core/poolable/object_pool.ts'

/** The pooled size of a text: callers recycle it after use. */
export class FSize extends Poolable {
  static readonly pool = new ObjectPool(256, new FSize()).setReplenishPercentage(0.5)
  width = 0
  height = 0

  static getInstance(width: number, height: number): FSize {
    return Object.assign(FSize.pool.get(), { width, height })
  }

  static recycleInstance(size: FSize): void {
    FSize.pool.recycle(size)
  }

  override instantiate(): this {
    return new FSize() as this
  }
}
