/*
 * Two sets of one name stand in for two workers; what one holds reaches the other by messages, so
 * the checks have to poll.
 */
import { expect, test } from 'vitest'
import { SharedSet } from '#host/engine/media/shared_set.ts'

test('a worker that starts late has what the others have found, and what they find later', async () => {
  const name = 'films'
  const early = new SharedSet(name)
  early.add('a')
  const late = new SharedSet(name)
  early.add('b')
  await expect.poll(() => ['a', 'b', 'c'].filter((value) => late.has(value))).toEqual(['a', 'b'])
  late.add('c')
  await expect.poll(() => early.has('c')).toBe(true)
})
