/*
 * Checks the fault switches over HTTP against one server that both tests share. The first test
 * sets a switch, calls its path from the test phone and reads the effect from the result, the
 * broken connection or the elapsed time. A path holds one switch, so a new one replaces the last,
 * and the steps rely on their order. The second test sends foreign headers.
 */
import { once } from 'node:events'
import { request } from 'node:http'
import { expect, test } from 'vitest'
import { startServer } from '#sample_server/testing/start_server.ts'

const { origin, phone, setSwitch } = await startServer()
const path = '/rest/vistaStudio/common/configs'

test('a path refuses, breaks off or waits while its switch is on', async () => {
  await setSwitch({ path, refuse: true, times: 1 })
  expect((await phone.call(path)).result).toBe(503)
  expect((await phone.call(path)).result).toBe(1)

  await setSwitch({ path, refuse: true, fields: { timeType: 2 } })
  expect((await phone.call(path, { timeType: 1 })).result).toBe(1)
  expect((await phone.call(path, { timeType: 2 })).result).toBe(503)

  await setSwitch({ path, drop: true })
  await expect(phone.call(path)).rejects.toThrow('socket hang up')

  await setSwitch({ path, loseReply: true, times: 1 })
  await expect(phone.call(path)).rejects.toThrow('socket hang up')
  const calls = (await (await fetch(`${origin}/_calls`)).json()) as { path: string }[]
  // These are the two calls answered with 1 and the one whose reply was lost: that one was handled
  // before the break, whereas refused and dropped calls never reach the endpoint.
  expect(calls.filter((call) => call.path === path)).toHaveLength(3)

  await setSwitch({ path, delay: 150 })
  const start = performance.now()
  expect((await phone.call(path)).result).toBe(1)
  expect(performance.now() - start).toBeGreaterThan(140)

  await setSwitch({ path })
  expect(await (await fetch(`${origin}/_switches`)).json()).toEqual([])
})

test('pages of other sites neither switch, nor read along, nor show this one', async () => {
  const options = { method: 'POST', headers: { origin: 'https://evil.example' }, body: '{}' }
  // The origin is checked before the body: '{}' has no path and would otherwise get 400.
  expect((await fetch(`${origin}/_switches`, options)).status).toBe(403)
  const foreign = request(`${origin}/_calls`, { headers: { host: 'evil.example' } }).end()
  const [reply] = await once(foreign, 'response')
  expect(reply.statusCode).toBe(421)
  for (const page of ['/', '/live']) {
    const { headers } = await fetch(origin + page)
    expect(headers.get('content-security-policy')).toBe("frame-ancestors 'none'")
  }
})
