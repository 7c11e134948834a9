/**
 * A pool of objects that are needed for a moment only, many times in each frame, so that an
 * animation causes no garbage collection.
 */

const noOwner = -1
let ids = 0

export abstract class Poolable {
  /** The pool in which the object lies; none while it is in use. */
  currentOwnerId = noOwner

  /** A new object of the same kind. */
  abstract instantiate(): this
}

export class ObjectPool<T extends Poolable> {
  readonly poolId = ids++
  private readonly objects: T[] = []
  private replenishPercentage = 1

  constructor(
    private desiredCapacity: number,
    private readonly modelObject: T,
  ) {
    if (desiredCapacity <= 0) {
      throw new RangeError('Object Pool must be instantiated with a capacity greater than 0!')
    }
    this.refill()
  }

  get capacity(): number {
    return this.desiredCapacity
  }

  /** How many objects wait for their use. */
  get size(): number {
    return this.objects.length
  }

  /** How much of an empty pool is filled again: from 0 to 1. */
  setReplenishPercentage(percentage: number): this {
    this.replenishPercentage = Math.min(1, Math.max(0, percentage))
    return this
  }

  get(): T {
    if (this.objects.length === 0) this.refill()
    const object = this.objects.pop() as T
    object.currentOwnerId = noOwner
    return object
  }

  recycle(object: T): void {
    const owner = object.currentOwnerId
    if (owner === this.poolId) {
      throw new Error('The object passed is already stored in this pool!')
    }
    if (owner !== noOwner) {
      throw new Error(
        `The object to recycle already belongs to poolId ${owner}.  Object cannot belong to two different pool instances simultaneously!`,
      )
    }
    if (this.objects.length === this.desiredCapacity) this.desiredCapacity *= 2
    this.store(object)
  }

  private refill(): void {
    const portion = Math.max(1, Math.trunc(this.desiredCapacity * this.replenishPercentage))
    while (this.objects.length < portion) this.store(this.modelObject.instantiate())
  }

  private store(object: T): void {
    object.currentOwnerId = this.poolId
    this.objects.push(object)
  }
}
