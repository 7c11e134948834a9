/*
 * Runs `readAhead` over endless and failing generators, to pin down how many items are made early,
 * which are freed, and when an error surfaces.
 */
import { expect, test } from 'vitest'
import { readAhead } from '#host/engine/media/read_ahead.ts'

test('so many are made ahead, in order, and those that nobody takes are freed', async () => {
  const made: number[] = []
  const discarded: number[] = []
  let isEnded = false
  async function* numbers() {
    try {
      for (let number = 0; ; number++) {
        await Promise.resolve()
        made.push(number)
        yield number
      }
    } finally {
      isEnded = true
    }
  }
  const taken: number[] = []
  for await (const number of readAhead(numbers(), 3, (left) => discarded.push(left))) {
    await new Promise((resolve) => setTimeout(resolve))
    // While item 0 is in use, 1, 2 and 3 are buffered, which makes four.
    expect(made.length).toBe(number + 4)
    taken.push(number)
    if (number === 5) break
  }
  // Polled, since leaving the loop does not wait for the source generator to end.
  await expect.poll(() => isEnded).toBe(true)
  expect(taken).toEqual([0, 1, 2, 3, 4, 5])
  expect(discarded).toEqual([6, 7, 8])
})

test('a failure is told in its turn', async () => {
  async function* failing() {
    yield 'first'
    throw new Error('broken')
  }
  const items = readAhead(failing(), 3, () => {})
  expect((await items.next()).value).toBe('first')
  await expect(items.next()).rejects.toThrow('broken')
})
