/*
 * Checks how many objects wait after the pool runs dry or overflows, and that a stored object is
 * refused a second time.
 */
import { expect, test } from 'vitest'
import { ObjectPool } from '#packages/plumo_my_chart/mp/core/poolable/object_pool.ts'
import { MPPointF } from '#packages/plumo_my_chart/mp/core/poolable/point.ts'

const newPool = (capacity = 32) =>
  new ObjectPool(capacity, new MPPointF()).setReplenishPercentage(0.5)

test('an empty pool is filled again by half', () => {
  const pool = newPool()
  const taken = Array.from({ length: 32 }, () => pool.get())
  expect([new Set(taken).size, pool.size]).toEqual([32, 0])
  // The refill makes trunc(32 * 0.5) = 16 points and this call takes one of them, so 15 remain.
  pool.get()
  expect(pool.size).toBe(15)
})

test('a full pool grows', () => {
  const pool = newPool()
  // All 32 places are taken, so the capacity doubles before the point is stored.
  pool.recycle(new MPPointF())
  expect([pool.size, pool.capacity]).toEqual([33, 64])
})

test('an object lies in one pool, once', () => {
  const pool = newPool()
  const point = new MPPointF()
  pool.recycle(point)
  expect(() => pool.recycle(point)).toThrow('already stored in this pool')
  expect(() => newPool().recycle(point)).toThrow(`already belongs to poolId ${pool.poolId}`)
  expect(() => newPool(0)).toThrow('capacity greater than 0')
})
