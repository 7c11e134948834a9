/*
 * Checks when a request is answered from memory, from the database or by the server, and which
 * replies are kept at all. The tests share one phone and one server, so a copy in the database
 * outlives the app that stored it, while `startApp` gives an app whose memory is empty. A typical
 * test lets one reply be kept, then moves the clock, changes the server's answer or clears a
 * store, and asks again. The data and the number of `calls` then tell where the answer came from.
 * Paths differ from test to test because copies are found by address and body.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { NetworkCacheOptions, NetworkResponse } from '#packages/plumo_network/index.ts'
import { json, startNetwork } from '#packages/plumo_network/testing/network.ts'
import { Database } from '#platform/database.ts'
import { files } from '#platform/files.ts'

const { calls, answerWith, setConnection, startApp } = await startNetwork()

const week = 7 * 24 * 60 * 60_000
/**
 * Options that are passed in replace the default as a whole: `{ storageEnable: true }` alone turns
 * the memory off.
 */
const request = (
  path: string,
  cacheOptions: NetworkCacheOptions = { memoryEnable: true, storageEnable: true },
) => ({
  path,
  fields: { body: { page: 1 } },
  cacheOptions,
})
const failing = json({}, 500)

beforeEach(() => {
  // Only `Date` is faked. Real timers keep the exchange with the server going, and the time-outs
  // do not fire when a test skips a week.
  vi.useFakeTimers({ toFake: ['Date'] })
})

afterEach(() => {
  vi.useRealTimers()
})

test('requests do without the database of their copies when it fails', async () => {
  const database = '/databases/plumo_net_cache.db'
  // A folder in the place of the database file keeps the file from being opened.
  await files.makeDirectory(database)
  const manager = startApp()
  answerWith(json({ result: 1, data: 'good' }))
  const response = await manager.request(request('/x', { storageEnable: true }))
  expect(response).toMatchObject({ success: true, data: 'good' })
  answerWith(failing)
  // Without the memory this asks the server again. The failed look into the database counts as no
  // copy, so the caller sees the server's failure and not the database's.
  const failure = await manager.request(request('/x', { storageEnable: true }))
  expect(failure.message).toBe('Internal Server Error')
  // The phone is shared by the tests of this file, so the folder must go before others need their
  // database there.
  await files.remove(database)
})

test('the same question is answered from memory for half a minute', async () => {
  const manager = startApp()
  answerWith(json({ result: 1, data: [1] }))
  const first = await manager.request(request('/memory'))
  // An age of 30,000 ms is still allowed, as the memory only drops what is older than that.
  vi.advanceTimersByTime(30_000)
  const second = await manager.request(request('/memory'))
  expect(second.data).toEqual(first.data)
  expect(calls).toHaveLength(1)

  // Another body makes another key, so the copy of page 1 does not answer for page 2.
  await manager.request({ ...request('/memory'), fields: { body: { page: 2 } } })
  expect(calls).toHaveLength(2)
  // Page 1 is now 30,001 ms old. The hit a millisecond ago moved its entry to the end of the LRU
  // order but did not restart its age.
  vi.advanceTimersByTime(1)
  await manager.request(request('/memory'))
  expect(calls).toHaveLength(3)
  // The third reply is still young, so only the clearing explains a fourth call. The copy in the
  // database does not prevent it, as that one answers only for failures.
  manager.cache.forgetMemory()
  await manager.request(request('/memory'))
  expect(calls).toHaveLength(4)
})

test('a reply to a request from before the memory was cleared is not kept there', async () => {
  const manager = startApp()
  // The answer runs while the request is under way. `onRequest` has noted the old memory for this
  // call by then, so `keep` writes the late reply there and not into the new one.
  answerWith((...call) => {
    manager.cache.forgetMemory()
    json({ result: 1, data: 'late' })(...call)
  })
  await manager.request(request('/late'))
  answerWith(json({ result: 1, data: 'new' }))
  expect((await manager.request(request('/late'))).data).toBe('new')
})

test('without a network a young copy only stands in for the failure', async () => {
  const manager = startApp()
  answerWith(json({ result: 1, data: 'young' }))
  expect((await manager.request(request('/young'))).standsInFor).toBeNull()
  // Losing the network also clears the memory. The copy therefore comes from the database through
  // `onFailure`, which sets `standsInFor`; one from memory would leave it null.
  await setConnection('none')
  const response = await manager.request(request('/young'))
  // Comes before the check, so that a failed check does not leave the phone offline for the later
  // tests.
  await setConnection('wifi')
  expect(response).toMatchObject({ data: 'young', standsInFor: { isError: true } })
})

test('a copy is shown before the reply, even before one from memory', async () => {
  answerWith(json({ result: 1, data: 'old' }))
  // This app only fills the database; the one below starts without a memory.
  await startApp().request(request('/shown'))
  answerWith(json({ result: 1, data: 'new' }))
  const manager = startApp()
  // Taken before the spy replaces it, since the slow version still needs the real query.
  const query = Database.prototype.query
  const slowQuery = vi.spyOn(Database.prototype, 'query').mockImplementation(async function (
    this: Database,
    ...values
  ) {
    const rows = await query.apply(this, values)
    // Makes the database slower than the memory, so the order in `shown` proves that the reply
    // waits for the copy.
    await new Promise((resolve) => setTimeout(resolve, 50))
    return rows
  })
  const shown: unknown[] = []
  const options = { cacheResponseCallBack: ({ data }: NetworkResponse) => shown.push(data) }
  shown.push((await manager.request(request('/shown'), options)).data)
  shown.push((await manager.request(request('/shown'), options)).data)
  slowQuery.mockRestore()
  // Each request adds its stored copy first and its reply second. The first finds `old` and gets
  // `new` from the server; the second finds `new` in both stores.
  expect(shown).toEqual(['old', 'new', 'new', 'new'])
  expect(calls).toHaveLength(2)
})

test('a copy stands in for a server that fails, for a week', async () => {
  answerWith(json({ result: 1, data: 'old' }))
  await startApp().request(request('/stored'))
  // One hour short of the week that a stored copy lasts.
  vi.advanceTimersByTime(week - 60 * 60_000)
  answerWith(failing)
  const manager = startApp()
  expect(await manager.request(request('/stored'))).toMatchObject({ success: true, data: 'old' })

  answerWith(json({ result: 1, data: 'new' }))
  vi.advanceTimersByTime(30_001)
  expect((await manager.request(request('/stored'))).data).toBe('new')

  answerWith(failing)
  // Storing `new` started a week of its own. Both ends of `BETWEEN` count, so a copy is still
  // found after exactly a week and is gone a millisecond later.
  vi.advanceTimersByTime(week + 1)
  expect(await startApp().request(request('/stored'))).toMatchObject({ isError: true })
})

// Both answers have a status below 500, so they arrive as replies and not as failures, and it is
// `isWorthKeeping` that must turn them down.
test.each([
  { name: 'a refusal', answer: json({ result: 0 }) },
  { name: 'a status other than 2xx', answer: json({ result: 1 }, 404) },
])('$name is not kept', async ({ name, answer }) => {
  const manager = startApp()
  const asked = request(`/${encodeURIComponent(name)}`)
  answerWith(answer)
  await manager.request(asked)
  answerWith(failing)
  expect(await manager.request(asked)).toMatchObject({ isError: true })
})

test('a reply that its reader cannot use takes no place of a good copy', async () => {
  const manager = startApp()
  const asked = request('/broken')
  answerWith(json({ result: 1, data: 'good' }))
  await manager.request(asked)
  // Otherwise the good copy in memory would answer, and the broken reply would never be fetched.
  manager.cache.forgetMemory()
  answerWith(json({ result: 1, data: 'broken' }))
  const isReadable = ({ data }: NetworkResponse) => data !== 'broken'
  // The caller still gets the broken reply; it is only kept out of the stores.
  expect((await manager.request(asked, { isReadable })).data).toBe('broken')
  answerWith(failing)
  expect((await manager.request(asked, { isReadable })).data).toBe('good')
})

test('no copy gets younger when the clock is set back', async () => {
  answerWith(json({ result: 1, data: 'old' }))
  const manager = startApp()
  const asked = request('/clock')
  await manager.request(asked)
  // The copy expires 7 days after it was stored, but from a clock set back by one day the latest
  // valid expiry is 6 days after that moment. The copy lies beyond it and counts as expired.
  vi.setSystemTime(Date.now() - 24 * 60 * 60_000)
  // Takes the copy in memory past its 30,000 ms although the date went backwards, so that it
  // cannot answer either.
  const steady = vi.spyOn(performance, 'now').mockReturnValue(performance.now() + 30_001)
  answerWith(failing)
  expect(await manager.request(asked)).toMatchObject({ isError: true })
  steady.mockRestore()
})

test('no copy on the phone holds what a server has set as cookies', async () => {
  answerWith((response) => {
    response.writeHead(200, {
      'content-type': 'application/json; charset=utf-8',
      'set-cookie': ['session=secret; Path=/', 'second=secret'],
    })
    response.end(JSON.stringify({ result: 1 }))
  })
  const manager = startApp()
  await manager.request(request('/login'))
  await manager.request(request('/after'))
  // Shows that the cookies did reach the client, without which their absence from the database
  // would prove nothing.
  expect(calls.at(-1)?.headers.cookie).toContain('session=secret')
  const stored = async () => {
    const database = await Database.open('/databases/plumo_net_cache.db')
    const rows = await database.query<{ headers: Uint8Array }>('SELECT headers FROM cache_net')
    return rows.map(({ headers }) => new TextDecoder().decode(headers)).join()
  }
  // Replies do not wait for their copies to be written, so this polls until there are headers to
  // look at. On an empty table the next check would pass without meaning.
  await expect.poll(stored).toContain('application/json')
  expect(await stored()).not.toContain('secret')
})

test('clearing forgets all copies', async () => {
  const manager = startApp()
  await manager.request(request('/cleared'))
  await manager.cache.clearCache()
  answerWith(failing)
  // Needs both stores to be empty: the memory would answer at once, and the database would stand
  // in for the failure.
  expect(await manager.request(request('/cleared'))).toMatchObject({ isError: true })
})
