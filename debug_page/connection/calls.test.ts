/*
 * Checks to whom the page gives the PIN, with real servers on local ports. The stubbed `fetch`
 * puts `address` before each path, so changing that variable is as if another program had taken
 * the port of the page. `loadPage` has to run while the phone is at that address, since the page
 * gets its first key there.
 */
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

/** Another program, which accepts every call, or passes it on. */
const heard: string[] = []
/**
 * While this is empty, the stranger accepts everything itself; otherwise it forwards the body to
 * this server and returns the reply.
 */
let passedOnTo = ''
const stranger = createServer(async (request, response) => {
  const body = String(await request.toArray())
  // `signIn` sends the PIN in the body and later calls send it in a header, so both are recorded.
  heard.push(request.rawHeaders.join(), body)
  const accepted = { data: { salt: '', proof: '' }, message: 'success', code: 200 }
  const reply = passedOnTo
    ? (await call(passedOnTo + request.url, { method: 'POST', body })).text()
    : JSON.stringify(accepted)
  response.end(await reply)
})
let strangerUrl = ''

/** The server at the port of the page. */
let address = ''
/**
 * Taken before the stub replaces it, since the stub and the stranger both need the real function.
 */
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

// The modules read the PIN, the token and the key from the session, so each test starts with an
// empty one.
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
  // The key and the PIN live in module variables; fresh modules act like a newly loaded page.
  vi.resetModules()
  address = phone.url
  const identity = await import('#debug_page/connection/phone.ts')
  await identity.meetPhone()
  return { ...identity, ...(await import('#debug_page/connection/calls.ts')) }
}

test('only the phone that has served the page gets a PIN', async () => {
  const { pin, signIn } = await loadPage()
  address = strangerUrl
  // The proof does not match, so the call fails before the PIN is posted.
  await expect(signIn(phone.pin)).rejects.toThrow('别的应用')
  expect(heard.join()).not.toContain(phone.pin)
  address = phone.url
  await signIn(phone.pin)
  expect(pin.get()).toBe(phone.pin)
})

test('the PIN waits for its phone while another program has the port', async () => {
  const { get, keepPhone, pin, signIn } = await loadPage()
  await signIn(phone.pin)
  const key = await get<PhoneKey>('/api/pin/key')
  keepPhone(key)
  address = strangerUrl
  await expect(get('/api/pin/key')).rejects.toThrow('别的应用')
  // The answer now comes from a real phone server, but the page computes the proof with the port
  // in its key, which is not the port of that server.
  passedOnTo = restartedPhone.url
  await expect(get('/api/pin/key')).rejects.toThrow('别的应用')
  expect(heard.join()).not.toContain(phone.pin)
  // A failed proof does not sign out; only a reply with status 403 does.
  expect(pin.get()).toBe(phone.pin)

  // Here the old port is not free for the restarted phone.
  keepPhone({ ...key, port: Number(new URL(restartedPhone.url).port) })
  address = restartedPhone.url
  await get('/api/pin/key')
})
