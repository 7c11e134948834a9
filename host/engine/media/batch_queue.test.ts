/*
 * Pins down the order, the grouping, the capacity, the cancelling and the failures of the queue.
 * Time is faked, so a batch of 300 ms costs nothing, and each finished batch leaves its requests
 * in a shared list that the tests compare.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { BatchQueue, type Job } from '#host/engine/media/batch_queue.ts'

let done: string[][]
let queue: BatchQueue<string, string>

/** Each group takes 300 ms. */
async function runBatch(jobs: readonly Job<string, string>[]) {
  await new Promise((resolve) => setTimeout(resolve, 300))
  done.push(jobs.map(({ request }) => request))
  for (const { request, resolve } of jobs) {
    // Jobs before this one are resolved already; those after it are left for the queue to reject.
    if (request === 'broken') throw new Error('it is broken')
    resolve(`${request} done`)
  }
}

beforeEach(() => {
  vi.useFakeTimers()
  done = []
  queue = new BatchQueue(1, runBatch)
})

afterEach(() => {
  vi.useRealTimers()
})

test('the newest jobs come first, and each group runs as one batch', async () => {
  const old = ['a1', 'b1', 'a2', 'c1'].map((name) => queue.add(name.slice(0, 1), name))
  await vi.advanceTimersByTimeAsync(200)
  const fresh = ['x1', 'y1', 'x2', 'c2'].map((name) => queue.add(name.slice(0, 1), name))
  await vi.runAllTimersAsync()
  // b1 is still running when the second burst comes at 200 ms. The groups of that burst then go
  // before what is left of the first, and c1 moves up with c2 because they share a group.
  expect(done).toEqual([['b1'], ['y1'], ['x1', 'x2'], ['c1', 'c2'], ['a1', 'a2']])
  expect(await Promise.all([...old, ...fresh])).toContain('c2 done')
})

test('groups run side by side up to the capacity, and a larger one runs alone', async () => {
  queue = new BatchQueue(4, runBatch)
  const loads = { a: 1, b: 2, c: 2, d: 9, e: 1, f: 3 }
  for (const [name, load] of Object.entries(loads)) {
    queue.add(name, name, undefined, load).catch(() => {})
  }
  const counts: number[] = []
  for (let round = 0; round < 4; round++) {
    // The 10 ms to spare add up to 40 by the last round, too few to reach the end of another
    // batch.
    await vi.advanceTimersByTimeAsync(310)
    counts.push(done.length)
  }
  // a and b take 3 of 4, and c does not fit. e would fit beside them or beside c, but does not
  // overtake. So c runs next, then d alone with its 9, then e and f together.
  expect(counts).toEqual([2, 3, 4, 6])
})

test('a cancelled job rejects at once and never starts', async () => {
  const job = new AbortController()
  const first = queue.add('a', 'a')
  const second = queue.add('b', 'b', job.signal)
  await vi.advanceTimersByTimeAsync(100)
  job.abort(new Error('given up'))
  await expect(second).rejects.toThrow('given up')
  // At 100 ms the first job is still running, so the rejection has not waited for it.
  expect(done).toEqual([])
  await vi.runAllTimersAsync()
  expect(await first).toBe('a done')
  expect(done).toEqual([['a']])
})

test('a failure is told to its own group only', async () => {
  const jobs = Promise.allSettled(
    ['a1', 'a broken', 'a3', 'b'].map((name) =>
      queue.add(name.slice(0, 1), name.replace('a b', 'b')),
    ),
  )
  await vi.runAllTimersAsync()
  expect((await jobs).map(({ status }) => status)).toEqual([
    'fulfilled',
    'rejected',
    'rejected',
    'fulfilled',
  ])
})
