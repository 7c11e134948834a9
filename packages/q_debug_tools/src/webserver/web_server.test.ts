/*
 * Runs the real web server on a simulated device and talks to it over HTTP and web sockets, as
 * browsers and other sites would. All tests share one `WebServer` with its PIN, its count of wrong
 * PINs and its sockets, so their order matters: a test that locks the PIN check has to unlock it
 * again by stopping the server. Log lines are collected in `lines`, so that a test can search them
 * for secrets.
 */
import { once } from 'node:events'
import { type IncomingMessage, type RequestOptions, request as sendRequest } from 'node:http'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { WebSocket } from 'ws'
import { startDevice } from '#host/testing/start_device.ts'
import { replaceDebugPrint } from '#packages/q_debug_tools/src/logwatcher/debug_print.ts'
import { PinCheck } from '#packages/q_debug_tools/src/webserver/pin_and_token.ts'
import { WebServer } from '#packages/q_debug_tools/src/webserver/web_server.ts'
import {
  broadcastJson,
  registerSub,
} from '#packages/q_debug_tools/src/webserver/web_socket_handler.ts'
import { preferences } from '#platform/preferences.ts'
import { startServer } from '#sample_server/testing/start_server.ts'

startDevice()
const { origin } = await startServer()
const server = WebServer.instance
const lines: string[] = []
replaceDebugPrint((line) => lines.push(line))

beforeAll(() => server.start())
afterAll(() => server.stop())

/**
 * Reads the URL at each call, because a restart may end up on another port.
 */
const call = (path: string, init?: RequestInit) => fetch(server.url + path, init)

test('writing needs the PIN; for reading the token is enough', async () => {
  expect(server.pin).toMatch(/^\d{4}$/)
  const statusOf = async (path: string, init?: RequestInit) => (await call(path, init)).status
  // Differs from the PIN even if that happens to be 0000.
  const wrong = server.pin === '0000' ? '0001' : '0000'
  const post = { method: 'POST', body: '{}' }
  expect(await statusOf('/api/pin/other')).toBe(403)
  expect(await statusOf(`/api/pin/other?Pin=${wrong}`)).toBe(403)
  // 404 shows that the request got past the permission check and merely found nothing at this
  // path; 403 shows that it was stopped before.
  expect(await statusOf('/api/pin/other', { headers: { pin: server.pin } })).toBe(404)
  expect(await statusOf(`/api/pin/other?Token=${server.token}`)).toBe(404)
  expect(await statusOf(`/api/pin/other?Token=${server.token}`, post)).toBe(403)
  expect(await statusOf(`/api/pin/other?Pin=${server.pin}`, post)).toBe(404)
  expect(await (await call('/api/sp/list')).json()).toEqual({
    data: { path: 'api/sp/list' },
    message: 'auth failed',
    code: 403,
  })
  // The calls above had the PIN in their query, and each answered request is logged with its URL,
  // so this fails if the log stops masking it.
  expect(lines.join('\n')).not.toContain(server.pin)
})

// `%61` is an escaped `a`. URL parsing keeps the escape, the doubled slash and the capitals, so
// none of these begins with the plain `/api/`.
test.each(['/%61pi/pin/other', '//api/pin/other', '/API/pin/other'])(
  'no spelling of a path gets past the PIN: %s',
  async (path) => {
    const reply = await call(path)
    expect(await reply.text()).not.toContain('Not Found')
  },
)

test('other sites cannot show the page in a frame', async () => {
  // Read at each request, so it can be set while the server runs. It stays set for the later
  // tests.
  server.staticContentOrigin = origin
  const { headers } = await call('/index.html')
  expect(headers.get('content-security-policy')).toContain("frame-ancestors 'none'")
})

test('a browser can check its PIN', async () => {
  const check = async (body: object) => {
    const reply = await call('/api/pin/check', { method: 'POST', body: JSON.stringify(body) })
    return [reply.status, (await reply.json()).message]
  }
  expect(await check({ pin: server.pin })).toEqual([200, 'success'])
  expect(await check({ pin: 'abcd' })).toEqual([500, 'PIN Error'])
  expect(await check({ pin: 12 })).toEqual([500, 'server error'])
})

test('PINs cannot be guessed, and browsers with the token are not locked out', async () => {
  const check = async (pin: string) => {
    const reply = await call('/api/pin/check', { method: 'POST', body: JSON.stringify({ pin }) })
    return reply.status
  }
  const read = async (headers: Record<string, string>) =>
    (await call('/api/sp/list', { headers })).status
  // A page with an outdated PIN may send it many times.
  for (let sent = 0; sent < 20; sent++) expect(await read({ pin: 'old' })).toBe(403)
  let tries = 0
  // The repeated `old` has used one of the ten tries, so at most nine new PINs are refused before
  // the lock. PINs from earlier tests can only make it come sooner.
  while ((await check(`wrong ${tries}`)) !== 429) expect(++tries).toBeLessThan(10)
  // Copied before the restart below, which makes a new token but keeps the PIN.
  const { pin, token } = server
  // The lock is tested before the PIN is compared, so the right PIN, a wrong one and an untried
  // one all get the same answer.
  expect([await check(pin), await read({ pin }), await read({ pin: 'next' })]).toEqual([
    429, 429, 429,
  ])
  expect(await read({ pin, token })).toBe(200)
  const post = { method: 'POST', headers: { pin, token } }
  expect((await call('/api/httphook/clear', post)).status).toBe(200)

  // The PIN and its count survive a restart of the app.
  await server.start()
  // A restart of the server keeps the `PinCheck` in memory. Loading another one reads the stored
  // count, as a new start of the app would.
  expect((await PinCheck.load()).check(pin)).toBe('locked')
  await expect.poll(() => check(pin)).toBe(429)
  // Restarting the server on the phone unlocks it at once.
  await server.stop()
  // It is `stop` that resets the count; `start` alone, as above, leaves the check locked.
  await server.start()
  await expect.poll(() => check(pin)).toBe(200)
})

test('other sites can neither guess PINs nor lock the testers out', async () => {
  const { pin, url } = server
  const wrong = pin === '0000' ? '0001' : '0000'
  // In the third case host and origin agree, as they do when a foreign host name points to the
  // phone's address. Comparing the two with each other would not be enough.
  const elsewhere: Record<string, string>[] = [
    { origin: 'http://site.example' },
    { origin: 'null' },
    { host: 'site.example:9000', origin: 'http://site.example:9000' },
    { host: 'site.example:9000' },
  ]
  for (const headers of elsewhere) {
    // Twelve different wrong PINs are more than the ten tries. If they counted, later requests
    // would get 429 instead of 403, and so would the tester's own request at the end.
    for (const given of [pin, ...Array.from({ length: 12 }, (_, index) => `wrong ${index}`)]) {
      const body = JSON.stringify({ pin: given })
      expect(await statusWith({ method: 'POST', path: '/api/pin/check', headers }, body)).toBe(403)
      const path = '/api/sp/list'
      expect(await statusWith({ path, headers: { ...headers, pin: given } })).toBe(403)
    }
  }
  // Another site could send such a request as the address of an image.
  for (const given of [pin, wrong])
    expect((await call(`/api/sp/list?Pin=${given}`)).status).toBe(403)
  const own = { origin: url, pin }
  expect(await statusWith({ path: '/api/sp/list', headers: own })).toBe(200)
})

/** Sends headers that `fetch` would not allow. */
async function statusWith(options: RequestOptions, body = ''): Promise<number | undefined> {
  const { hostname, port } = new URL(server.url)
  // A `host` among the headers changes only what is sent; the connection still goes to the server
  // under test.
  const request = sendRequest({ hostname, port, ...options }).end(body)
  const [response] = (await once(request, 'response')) as [IncomingMessage]
  // Discards the body, as an unread response would keep its connection busy.
  response.resume()
  return response.statusCode
}

test('nobody can recognise the phone without a PIN', async () => {
  const question = { id: 'testers', question: 'the same' }
  const askAll = async () => {
    const replies = await Promise.all([
      call('/api/app/info'),
      call('/api/pin/key'),
      ...['/api/pin/check', '/api/pin/check/key', '/api/pin/check/phone'].map((path) =>
        call(path, { method: 'POST', body: JSON.stringify(question) }),
      ),
    ])
    const texts = replies.map(async (reply) => [...reply.headers, await reply.text()].join())
    // Collects everything long enough to be an id, a key or a proof: a UUID has 36 such characters
    // and a SHA-256 in hex 64, while a port like 9000 is too short.
    return (await Promise.all(texts)).join().match(/[\da-f-]{16,}/g) ?? []
  }
  const known = await askAll()
  // Without this the comparison below would also pass if nothing had been found.
  expect(known).not.toHaveLength(0)
  // The same id and question are sent both times, so only fresh random values in the replies keep
  // the two rounds apart.
  for (const id of await askAll()) expect(known).not.toContain(id)
})

test('the phone does not read large bodies without a PIN', async () => {
  const body = new Uint8Array(2_000)
  const send = async (path: string, pin = '') =>
    (await call(path, { method: 'POST', body, headers: { pin } })).status
  // The 2,000 bytes exceed the 1,000 allowed without a PIN. The next two calls are answered before
  // their body is read: one lacks permission, the other has no handler.
  expect(await send('/api/pin/check')).toBe(413)
  expect(await send('/api/file/save')).toBe(403)
  expect(await send('/nothing')).toBe(404)
  expect(await send('/api/file/save', server.pin)).toBe(404)
})

test('connected browsers get the token and each frame, and can send frames back', async () => {
  const socket = new WebSocket(`${server.url.replace('http', 'ws')}/ws/1?Pin=${server.pin}`)
  const frames: Record<string, unknown>[] = []
  socket.on('message', (data) => frames.push(JSON.parse(String(data))))
  // This must be the first connection: a socket that joins while the heartbeat runs gets a
  // heartbeat right after the init frame.
  await expect.poll(() => frames).toHaveLength(1)
  expect(frames[0]).toMatchObject({ seq: 0, module: 'init', data: `{"token":"${server.token}"}` })

  // 2^60 is beyond the integers that a JavaScript number holds exactly, and `JSON.stringify`
  // throws on a bigint. The digits must arrive complete and without quotes.
  const seq = broadcastJson('httphook', 0, { id: 2n ** 60n })
  await expect.poll(() => frames).toHaveLength(2)
  expect(frames[1]).toMatchObject({ seq, data: '{"id":1152921504606846976}' })

  const received: unknown[] = []
  const end = registerSub('screenrecorder', (message) => received.push(message))
  // Cannot be parsed, so it is logged and dropped. The connection must survive it for the next
  // message to arrive.
  socket.send('no frame')
  socket.send(
    JSON.stringify({ module: 'screenrecorder', data: 'AQI=', type: 'application/octet-stream' }),
  )
  await expect.poll(() => received).toHaveLength(1)
  // `AQI=` is base64 for the bytes 1 and 2. The frame has no `cmd`, which is read as 0.
  expect(received[0]).toMatchObject({ cmd: 0, data: new Uint8Array([1, 2]) })
  end()

  socket.close()
})

test('a socket without PIN or token is refused', async () => {
  const socket = new WebSocket(`${server.url.replace('http', 'ws')}/ws/1?Pin=x`)
  await new Promise((resolve) => socket.once('error', resolve))
  expect(socket.readyState).not.toBe(WebSocket.OPEN)
})

test('quick taps on the switch leave no second server, and the PIN is kept for a day', async () => {
  const { pin, url } = server
  const socket = new WebSocket(`${url.replace('http', 'ws')}/ws/1?Pin=${pin}`)
  // The init frame shows that the socket is registered; `disconnectAll` closes only registered
  // ones.
  await new Promise((resolve) => socket.once('message', resolve))
  const closed = new Promise((resolve) => socket.once('close', resolve))
  // Nothing is awaited between the calls, so they overlap unless the queue runs them one by one.
  // The last one wins, and the server ends up stopped.
  const taps = [server.stop(), server.start(), server.start(), server.stop()]
  await Promise.all(taps)
  expect(server.started.value).toBe(false)
  // The close event passes its code first, so the promise resolves to it.
  expect(await closed).toBe(1001)
  // The phone of another test may have taken the port.
  const reply = await fetch(`${url}/api/app/info`, { headers: { pin } }).catch(() => null)
  expect(reply?.ok ?? false).toBe(false)

  await server.start()
  // The first line shows the PIN kept in memory, the second that it is stored for the next start
  // of the app.
  expect(server.pin).toBe(pin)
  expect(await preferences.readAll()).toMatchObject({ QDebugTools_PIN: pin })
})
