import { afterAll, beforeAll, expect, test } from 'vitest'
import { type SampleServer, startSampleServer } from './app.ts'
import { Phone } from './testing/phone.ts'

const signKey = 'a key for tests'
const path = '/rest/vistaStudio/common/configs'
let server: SampleServer
let phone: Phone

beforeAll(async () => {
  server = await startSampleServer({ port: 0, signKey })
  phone = new Phone(server.origin, signKey)
})
afterAll(() => server.close())

const change = (effect: object) =>
  fetch(`${server.origin}/_switches`, { method: 'POST', body: JSON.stringify({ path, ...effect }) })

test('a path refuses, breaks off or waits while its switch is on', async () => {
  await change({ refuse: true, times: 1 })
  expect((await phone.call(path)).result).toBe(503)
  expect((await phone.call(path)).result).toBe(1)

  await change({ drop: true })
  await expect(phone.call(path)).rejects.toThrow('socket hang up')

  await change({ delay: 150 })
  const start = performance.now()
  expect((await phone.call(path)).result).toBe(1)
  expect(performance.now() - start).toBeGreaterThan(140)

  await change({})
  expect(await (await fetch(`${server.origin}/_switches`)).json()).toEqual([])
})
