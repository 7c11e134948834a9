import { once } from 'node:events'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { startDevice } from '#host/testing/start_device.ts'
import type { PhoneKey } from '#packages/q_debug_tools/contract.ts'
import { WebServer } from '#packages/q_debug_tools/src/webserver/web_server.ts'

startDevice()
const phone = new WebServer()
const restartedPhone = new WebServer()

/** Another program, which accepts every call. */
const heard: string[] = []
const stranger = createServer(async (request, response) => {
  heard.push(request.rawHeaders.join(), String(await request.toArray()))
  response.end(JSON.stringify({ data: { salt: '', proof: '' }, message: 'success', code: 200 }))
})
let strangerUrl = ''

/** The server at the port of the page. */
let address = ''
const call = globalThis.fetch
vi.stubGlobal('fetch', (path: string, init: RequestInit) => call(address + path, init))

beforeAll(async () => {
  await phone.start()
  await restartedPhone.start()
  await once(stranger.listen(0, '127.0.0.1'), 'listening')
  strangerUrl = `http://127.0.0.1:${(stranger.address() as AddressInfo).port}`
})
afterAll(async () => {
  stranger.close()
  await phone.stop()
  await restartedPhone.stop()
})

beforeEach(() => {
  const stored = new Map<string, string>()
  vi.stubGlobal('sessionStorage', {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: (key: string, value: string) => stored.set(key, value),
    clear: () => stored.clear(),
  })
})

/** The page, as the phone has just served it. */
async function loadPage() {
  vi.resetModules()
  address = phone.url
  const identity = await import('#debug_page/connection/phone.ts')
  await identity.meetPhone()
  return { ...identity, ...(await import('#debug_page/connection/calls.ts')) }
}

test('only the phone that has served the page gets a PIN', async () => {
  const { pin, signIn } = await loadPage()
  address = strangerUrl
  await expect(signIn(phone.pin)).rejects.toThrow('别的应用')
  expect(heard.join()).not.toContain(phone.pin)
  address = phone.url
  await signIn(phone.pin)
  expect(pin.get()).toBe(phone.pin)
})

test('the PIN waits for its phone while another program has the port', async () => {
  const { get, keepPhone, pin, signIn } = await loadPage()
  await signIn(phone.pin)
  keepPhone(await get<PhoneKey>('/api/pin/key'))
  address = strangerUrl
  await expect(get('/api/pin/key')).rejects.toThrow('别的应用')
  expect(heard.join()).not.toContain(phone.pin)
  expect(pin.get()).toBe(phone.pin)

  address = restartedPhone.url
  await get('/api/pin/key')
})
