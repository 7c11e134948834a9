/*
 * Checks how often and how long a call is tried again, with and without a network. Waits of up to
 * 15 seconds are run through on a faked clock, which `letPass` pushes on in small steps while the
 * real exchange with the server takes its course. `timeOf` measures on that same clock. The
 * connection belongs to the phone that all tests share, so it is set back after each of them.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { json, startNetwork } from '#packages/plumo_network/testing/network.ts'

const { calls, answerWith, setConnection, startApp } = await startNetwork()

beforeEach(() => {
  // RxJS runs `timer` and `delay` on `setInterval`, so faking it speeds up the waits between
  // tries. `setTimeout` must stay real, because `letPass` uses it to give way to the network.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'] })
})

afterEach(async () => {
  vi.useRealTimers()
  await setConnection('wifi')
})

/** Lets the app's clock run fast, but never ahead of the phone and the server. */
async function letPass(isOver: () => boolean): Promise<void> {
  while (!isOver()) {
    await new Promise((resolve) => setTimeout(resolve, 1))
    // A wait of 1,000 ms takes about 10 rounds, and one of 15,000 about 150.
    vi.advanceTimersByTime(100)
  }
}

/**
 * The work has to resolve, as only that ends the loop. Requests do so even when they fail, with
 * `isError` set.
 */
async function timeOf(work: Promise<unknown>): Promise<number> {
  const start = Date.now()
  let isOver = false
  const end = work.then(() => {
    isOver = true
    return Date.now()
  })
  await letPass(() => isOver)
  return (await end) - start
}

test('a broken connection is tried three times more, a second apart', async () => {
  answerWith((response) => response.destroy())
  const response = startApp().request({ path: '/x', repeatable: true })
  // Three pauses of 1,000 ms lie between the four calls.
  expect(await timeOf(response)).toBeGreaterThanOrEqual(3_000)
  expect(calls).toHaveLength(4)
  expect(await response).toMatchObject({ isError: true, code: -1 })
})

test('what the server may have done already is not asked for again', async () => {
  // The server has the request before it drops the connection, so without `repeatable` no second
  // try follows.
  answerWith((response) => response.destroy())
  expect(await startApp().request({ path: '/x' })).toMatchObject({ isError: true, code: -1 })
  expect(calls).toHaveLength(1)
})

test('the first caller gets the reply that came after the network was back', async () => {
  await setConnection('none')
  answerWith(json({ result: 1, data: 'here' }))
  const response = startApp().request({ path: '/x' })
  const start = Date.now()
  // Stays below the 15,000 ms after which the wait is given up.
  await letPass(() => Date.now() - start >= 14_000)
  expect(calls).toHaveLength(0)

  await setConnection('mobile')
  expect(await response).toMatchObject({ success: true, data: 'here' })
})

test('without a network a stored copy comes at once; downloads, and requests that must not wait, fail', async () => {
  const cached = { path: '/cached', cacheOptions: { storageEnable: true } }
  answerWith(json({ result: 1, data: 'stored' }))
  await startApp().request(cached)
  await setConnection('none')
  const manager = startApp()
  // The clock of the wait stands still.
  expect(await manager.request(cached)).toMatchObject({ success: true, data: 'stored' })
  expect(await manager.request({ path: '/x', failsOffline: true })).toMatchObject({ isError: true })
  expect(await manager.download('http://api.plumo.example/song.m4a', '/temporary/song')).toBe(false)
})

test('without a network a request fails after 15 seconds, or when it is cancelled', async () => {
  await setConnection('none')
  const manager = startApp()
  const request = { path: '/cancelled' }
  const cancelled = manager.request(request)
  // Its loop pushes the same clock as the one below, so the two together make it run faster.
  const waiting = timeOf(manager.request({ path: '/x' }))
  const start = Date.now()
  await letPass(() => Date.now() - start >= 5_000)
  // The abort ends the wait early. The call is then sent once more, and `refuseCancelled` turns it
  // down before it reaches the network.
  manager.cancelRequest(request)
  expect((await cancelled).message).toContain('请求取消')
  expect(await waiting).toBeGreaterThanOrEqual(15_000)
})
