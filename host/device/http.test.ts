/*
 * Drives the phone's HTTP client, mostly through `sendHttp`, against real servers on loopback
 * ports. One shared server finds its handler by path in a map that the tests fill before they
 * send. Once its port is known, the device restarts with that server standing in for the
 * `.plumo.example` sites. The cases go from headers and encodings over failures and a lost network
 * to redirects, bodies kept in files, and proxies.
 */
import { once } from 'node:events'
import { existsSync } from 'node:fs'
import { mkdtemp, readdir, rmdir, symlink } from 'node:fs/promises'
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import { createServer as createSecureServer } from 'node:https'
import {
  type AddressInfo,
  connect,
  createServer as createSocketServer,
  type Server,
} from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { buffer } from 'node:stream/consumers'
import { brotliCompressSync, deflateSync, gzipSync } from 'node:zlib'
import { of } from 'rxjs'
import { afterAll, beforeAll, describe, expect, onTestFinished, test, vi } from 'vitest'
import { networkSwitchChannel } from '#host/device/connectivity.ts'
import type { DeviceContext } from '#host/device/device_context.ts'
import { exchangeHttp } from '#host/device/http_client.ts'
import { siteCertificate, siteKey } from '#host/testing/site_certificate.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { connectionChanges, currentConnection } from '#platform/connectivity.ts'
import { directories, files } from '#platform/files.ts'
import { hostService } from '#platform/host_service.ts'
import { type HttpProgress, type HttpRequest, sendHttp } from '#platform/http.ts'

type Handler = (request: IncomingMessage, response: ServerResponse) => unknown

const device = startDevice()
const servers: Server[] = []
const paths = new Map<string, Handler>()
let origin: string

async function start(server: Server): Promise<string> {
  servers.push(server)
  await once(server.listen(0, '127.0.0.1'), 'listening')
  return `127.0.0.1:${(server.address() as AddressInfo).port}`
}

beforeAll(async () => {
  // A path without a handler gets no reply at all, so a request to it hangs until a time-out.
  const server = createServer((request, response) =>
    paths.get(new URL(request.url ?? '', 'http://x').pathname)?.(request, response),
  )
  origin = `http://${await start(server)}`
  await device.restart({ siteAddresses: { '.plumo.example': origin } })
})

afterAll(() => {
  for (const server of servers) {
    server.close()
    // `close` stops new connections but lets open ones live on, and some handlers here never
    // finish their reply. Plain socket servers lack this method, hence the check.
    if ('closeAllConnections' in server)
      (server as ReturnType<typeof createServer>).closeAllConnections()
  }
})

const get = (url: string, more: Partial<HttpRequest> = {}) =>
  sendHttp({ method: 'GET', url, ...more })
const text = (bytes: Uint8Array) => new TextDecoder().decode(bytes)

test('headers leave and arrive as they are written, one line each', async () => {
  let sent: string[] = []
  paths.set('/headers', (request, response) => {
    // The parsed `headers` would hide what is tested: they have lower-case names and merge
    // duplicates.
    sent = request.rawHeaders
    response.writeHead(404, 'Gone Fishing', [
      'Set-Cookie',
      'a=1; Path=/',
      'set-cookie',
      'b=2',
      'X-Odd',
      'yes',
    ])
    response.end('nothing')
  })
  // The two characters take three bytes each in UTF-8, so 6 has to be sent in place of the
  // caller's 99.
  const reply = await sendHttp({
    method: 'post',
    url: 'https://api.plumo.example/headers?page=1',
    headers: [
      ['X-qSign', 'abc'],
      ['Cookie', 'a=1'],
      ['Content-Length', '99'],
    ],
    body: new TextEncoder().encode('数据'),
  })
  expect(sent.join('|')).toContain('X-qSign|abc|Cookie|a=1')
  expect(sent.join('|')).toContain('Host|api.plumo.example')
  expect(sent.join('|')).toContain('Content-Length|6')
  // The reply names the address that the app asked for, while the connection shows the port of the
  // server that stood in.
  expect(reply).toMatchObject({
    status: 404,
    statusText: 'Gone Fishing',
    url: 'https://api.plumo.example/headers?page=1',
    connection: { remoteAddress: '127.0.0.1', remotePort: Number(new URL(origin).port) },
  })
  // Node's server adds headers of its own, such as `Date`, so only the first three are compared.
  expect(reply.headers.slice(0, 3)).toEqual([
    ['Set-Cookie', 'a=1; Path=/'],
    ['set-cookie', 'b=2'],
    ['X-Odd', 'yes'],
  ])
  expect(text(reply.body)).toBe('nothing')
})

test.each([
  ['gzip', gzipSync],
  ['deflate', deflateSync],
  ['br', brotliCompressSync],
  ['identity', (body: Buffer) => body],
])('a body in %s is read', async (encoding, encode) => {
  paths.set('/encoded', (request, response) => {
    response.setHeader('Content-Encoding', encoding)
    // The reply to HEAD names an encoding but has no body, on which a decompressor would fail.
    response.end(request.method === 'GET' ? encode(Buffer.from('内容')) : undefined)
  })
  expect(text((await get(`${origin}/encoded`)).body)).toBe('内容')
  expect((await get(`${origin}/encoded`, { method: 'HEAD' })).body).toHaveLength(0)
})

test.each(['GET', 'PUT', 'POST'])(
  'a %s gets through to a server that has just closed the old connection',
  async (method) => {
    const used = new WeakSet()
    paths.set('/once', ({ socket }, response) => {
      // A connection that has served one request is cut at the second, as happens when a server
      // closes an idle connection just as it is reused.
      if (used.has(socket)) return socket.destroy()
      used.add(socket)
      return response.end('here')
    })
    // This first request leaves a kept-alive connection behind. GET and PUT pick it up, fail and
    // succeed at their second attempt; POST opens a new connection from the start.
    await get(`${origin}/once`)
    const body = method === 'GET' ? null : new Uint8Array(1_000_000)
    const reply = await sendHttp({ method, url: `${origin}/once`, body })
    expect(text(reply.body)).toBe('here')
  },
)

test('a small reply that would fill the memory fails', async () => {
  // 65 MiB of zeros pack into less than 100 KB, so a limit on the bytes received would not notice
  // them; the decoded ones have to be counted.
  const zeros = gzipSync(Buffer.alloc(65 * 1024 ** 2))
  paths.set('/swells', (_, response) => {
    response.setHeader('Content-Encoding', 'gzip')
    response.end(zeros)
  })
  await expect(get(`${origin}/swells`)).rejects.toMatchObject({ kind: 'other' })
})

describe('failures', () => {
  // Nothing is expected to listen on port 1, so the connection is refused at once.
  const closed = 'http://127.0.0.1:1/'
  let silent: string
  beforeAll(async () => {
    // It accepts connections but neither reads nor answers: a TLS handshake never ends, and a
    // large body gets stuck once the socket buffers are full.
    silent = await start(createSocketServer(() => {}))
    paths.set('/late', () => {})
    paths.set('/stalls', (_, response) => response.write('a'))
    paths.set('/breaks', (_, response) => {
      response.setHeader('Content-Length', 100)
      // The connection is cut only after the first byte is written, so the break falls within a
      // body that promised 100 bytes.
      response.write('a', () => response.destroy())
    })
    paths.set('/turns', (_, response) =>
      response.writeHead(101, { Connection: 'Upgrade', Upgrade: 'x' }).end(),
    )
    paths.set('/garbled', (_, response) => {
      response.setHeader('Content-Encoding', 'gzip')
      response.end('this is not gzip')
    })
  })

  // The requests are functions because `origin` and `silent` get their values in `beforeAll`,
  // after this table has been built.
  test.each<[string, () => Partial<HttpRequest>, string]>([
    ['nobody listens', () => ({ url: closed }), 'socket'],
    ['the name is unknown', () => ({ url: 'http://nowhere.invalid/' }), 'socket'],
    ['the server hangs up within the reply', () => ({ url: `${origin}/breaks` }), 'socket'],
    [
      'the connection does not become secure',
      () => ({ url: `https://${silent}/`, connectTimeout: 50 }),
      'connectTimeout',
    ],
    [
      'the server does not take the body',
      () => ({
        url: `http://${silent}/`,
        method: 'POST',
        body: new Uint8Array(2e7),
        sendTimeout: 50,
      }),
      'sendTimeout',
    ],
    ['no reply begins', () => ({ url: `${origin}/late`, receiveTimeout: 50 }), 'receiveTimeout'],
    ['the reply stops', () => ({ url: `${origin}/stalls`, receiveTimeout: 50 }), 'receiveTimeout'],
    ['the server turns to another protocol', () => ({ url: `${origin}/turns` }), 'socket'],
    ['the body cannot be decoded', () => ({ url: `${origin}/garbled` }), 'other'],
    ['the address is none', () => ({ url: 'api/list' }), 'other'],
    ['the address is not for HTTP', () => ({ url: 'file:///etc/passwd' }), 'other'],
    [
      'a header would break the request',
      () => ({ url: `${origin}/late`, headers: [['X', 'a\r\nY: b']] }),
      'other',
    ],
    [
      'the file to send is missing',
      () => ({ url: `${origin}/late`, method: 'POST', bodyFile: '/documents/none' }),
      'other',
    ],
    [
      "the place to save is not the app's",
      () => ({ url: `${origin}/encoded`, saveAs: '/etc/passwd' }),
      'other',
    ],
  ])('when %s', async (_, request, kind) => {
    // Each row brings its own `url`, which the spread in `get` puts over the first argument.
    await expect(get('', request())).rejects.toMatchObject({ name: 'HttpFailure', kind })
  })

  // Before a connection is ready, which includes the handshake for `https:`, nothing of the
  // request can have reached the server. After that, the caller cannot know whether a POST took
  // effect.
  test.each<{ request: () => Partial<HttpRequest>; hasLeft: boolean }>([
    { request: () => ({ url: closed }), hasLeft: false },
    { request: () => ({ url: `https://${silent}/`, connectTimeout: 50 }), hasLeft: false },
    { request: () => ({ url: `${origin}/late`, receiveTimeout: 50 }), hasLeft: true },
    { request: () => ({ url: `${origin}/breaks` }), hasLeft: true },
  ])('tell whether the request had left the phone: $hasLeft', async ({ request, hasLeft }) => {
    await expect(get('', { method: 'POST', ...request() })).rejects.toMatchObject({ hasLeft })
  })

  test('when the caller cancels', async () => {
    const cancelling = new AbortController()
    // Two requests for the same address are open, and only the second has the signal: cancelling
    // must pick it out by its own id.
    const reply = get(`${origin}/stalls`)
    const cancelled = sendHttp(
      { method: 'GET', url: `${origin}/stalls` },
      { signal: cancelling.signal },
    )
    cancelling.abort()
    await expect(cancelled).rejects.toMatchObject({ kind: 'cancelled' })
    // The unfinished reply cannot win this race unless the cancelling hit it too.
    const other = await Promise.race([
      reply,
      new Promise((resolve) => setTimeout(resolve, 50, 'still runs')),
    ])
    expect(other).toBe('still runs')
    // The restart has to cancel what the old page left running. It repeats the site addresses
    // because later tests need them.
    await device.restart({ siteAddresses: { '.plumo.example': origin } })
    await expect(reply).rejects.toMatchObject({ kind: 'cancelled' })
  })
})

test('without a network only the phone itself can be reached', async () => {
  const { setConnection } = hostService(networkSwitchChannel)
  const changes: string[] = []
  const listening = connectionChanges.subscribe((change) => changes.push(change))
  // No site address uses this port, so the server counts as one of the phone's own and stays
  // reachable offline.
  const ownServer = await start(createServer((_, response) => response.end('own')))
  paths.set('/', (_, response) => response.end('here'))
  // The expectation is attached before the network goes, so that the rejection never stands
  // without a handler.
  const cut = expect(get('http://api.plumo.example/late')).rejects.toMatchObject({ kind: 'socket' })
  await setConnection('none')
  await cut
  // `origin` is a loopback address too, but its port stands in for a site, so it has to be cut off
  // like the Internet.
  for (const site of ['http://api.plumo.example/', origin]) {
    await expect(get(site)).rejects.toMatchObject({ kind: 'socket' })
  }
  expect(text((await get(`http://${ownServer}`)).body)).toBe('own')
  expect(await currentConnection()).toBe('none')
  // Setting the same state again must not count as a change: `changes` holds `none` once.
  await setConnection('none')
  await setConnection('mobile')
  expect(text((await get('http://api.plumo.example/')).body)).toBe('here')
  expect(changes).toEqual(['none', 'mobile'])
  listening.unsubscribe()
})

describe('redirects', () => {
  const seen: string[] = []
  beforeAll(async () => {
    // Another port makes another origin, which is what decides whether cookies are dropped.
    const other = `http://${await start(
      createServer(async (request, response) => {
        seen.push(`${request.method} ${request.headers.cookie} ${await buffer(request)}`)
        response.end('other')
      }),
    )}`
    // The 307 keeps the POST and its body on the way to `/second`; the 302 from there turns it
    // into a GET without a body.
    paths.set('/first', (_, response) => response.writeHead(307, { Location: '/second' }).end())
    paths.set('/second', (_, response) =>
      response.writeHead(302, { Location: `${other}/end` }).end(),
    )
    // This `Location` cannot be parsed, so it would fail if the client looked at it without being
    // asked to follow.
    paths.set('/astray', (_, response) => response.writeHead(302, { Location: 'http://[' }).end())
  })
  const request = () => ({
    method: 'POST',
    headers: [['Cookie', 'secret=1']] as const,
    body: new TextEncoder().encode('body'),
  })

  test('are replies like any other unless the caller wants to be led on', async () => {
    const reply = await get(`${origin}/first`, request())
    expect(reply).toMatchObject({ status: 307, url: `${origin}/first` })
    // One redirect is used up between `/first` and `/second`, so the second one comes back as the
    // reply.
    expect(await get(`${origin}/first`, { ...request(), maxRedirects: 1 })).toMatchObject({
      status: 302,
    })
    expect(await get(`${origin}/astray`)).toMatchObject({ status: 302 })
  })

  test('lead on without the cookies of the first site', async () => {
    const reply = await get(`${origin}/first`, { ...request(), maxRedirects: 5 })
    expect(text(reply.body)).toBe('other')
    // The method, the missing cookie and the empty body show in one string, and the single entry
    // shows that the other site was asked once.
    expect(seen).toEqual(['GET undefined '])
  })
})

describe('files', () => {
  // The folder does not exist at first, so saving has to make it.
  const target = `${directories.documents}/new folder/视频.mp4`
  // 251 is prime and does not divide the usual chunk sizes, so chunks that are lost or swapped
  // change the content.
  const content = new Uint8Array(300_000).map((_, index) => index % 251)
  beforeAll(() => {
    paths.set('/echo', async (request, response) => {
      const body = await buffer(request)
      // The client learns the total from this length; without it the reports could not say when
      // they are complete.
      response.setHeader('Content-Length', body.length)
      response.end(body)
    })
  })

  test('are sent and saved without passing the app, with reports on both ways', async () => {
    await files.write('/documents/source', content)
    const reports: HttpProgress[] = []
    // However long it takes on a busy machine.
    vi.useFakeTimers({ toFake: ['performance'] })
    onTestFinished(() => {
      vi.useRealTimers()
    })
    const reply = await sendHttp(
      { method: 'PUT', url: `${origin}/echo`, bodyFile: '/documents/source', saveAs: target },
      { onProgress: (progress) => reports.push(progress) },
    )
    expect(reply.body).toHaveLength(0)
    expect(Buffer.compare(await files.read(target), content)).toBe(0)
    const last = (direction: string) =>
      reports.filter((report) => report.direction === direction).at(-1)
    expect(last('send')).toMatchObject({ done: content.length, total: content.length })
    expect(last('receive')).toMatchObject({ done: content.length, total: content.length })
    // The clock stands still, so the interval never passes: the first chunk sent gets through,
    // then the final report of each direction, and all others are dropped.
    expect(reports).toHaveLength(3)
  })

  test('keep their old content when the new one does not arrive whole', async () => {
    await files.writeText(target, 'old')
    await expect(get(`${origin}/breaks`, { saveAs: target })).rejects.toMatchObject({
      kind: 'socket',
    })
    expect(await files.readText(target)).toBe('old')
    // A part file left next to the target would show up in this list.
    expect(await files.list(`${directories.documents}/new folder`)).toEqual(['视频.mp4'])
  })

  test('are given up once they are larger than the caller takes, packed or not', async () => {
    const film = gzipSync(new Uint8Array(100_000))
    paths.set('/swelling', (_, response) =>
      response.setHeader('content-encoding', 'gzip').end(film),
    )
    const url = `${origin}/swelling`
    const saveAs = '/documents/swelling'
    // The limit counts decoded bytes and is inclusive: 100,000 are refused at 99,999 and accepted
    // at 100,000, though the packed film is far smaller.
    await expect(get(url, { saveAs, largestFile: 99_999 })).rejects.toMatchObject({ kind: 'other' })
    expect(await files.exists(saveAs)).toBe(false)
    await get(url, { saveAs, largestFile: 100_000 })
    expect(await files.info(saveAs)).toMatchObject({ size: 100_000 })
  })

  // Writing to `/dev/full` fails as on a full disk. Systems without this device skip the test.
  test.runIf(existsSync('/dev/full'))('fail for want of room where the disk is full', async () => {
    paths.set('/film', (_, response) => response.end(new Uint8Array(5_000_000)))
    const folder = await mkdtemp(join(tmpdir(), 'plumo-full-'))
    const part = join(folder, 'part')
    await symlink('/dev/full', part)
    // The hand-made context lets the part path be the link to the full device, so `exchangeHttp`
    // is called directly and not through the channel.
    const context = {
      settings: { siteAddresses: {} },
      connection: of('wifi'),
      roots: { resolve: () => join(folder, 'film'), newPart: () => part },
    } as unknown as DeviceContext
    const request = { method: 'GET', url: `${origin}/film`, saveAs: '/documents/film' }
    const { signal } = new AbortController()
    await expect(exchangeHttp(request, context, signal, () => {})).rejects.toMatchObject({
      kind: 'noRoom',
    })
    // Neither the part nor the finished film may remain; `rmdir` would also refuse a folder that
    // is not empty.
    expect(await readdir(folder)).toEqual([])
    await rmdir(folder)
  })

  test('are not written with what the server says about a failure', async () => {
    paths.set('/missing', (_, response) => response.writeHead(404).end('no such video'))
    const reply = await get(`${origin}/missing`, { saveAs: '/documents/never' })
    // Outside the 2xx range the body comes back in memory even though `saveAs` is set.
    expect(text(reply.body)).toBe('no such video')
    expect(await files.exists('/documents/never')).toBe(false)
  })
})

describe('through a proxy', () => {
  let proxy: string
  let secureSite: string
  beforeAll(async () => {
    secureSite = await start(
      createSecureServer({ key: siteKey, cert: siteCertificate }, (_, response) =>
        response.end('secure'),
      ),
    )
    const server = createServer((request, response) => response.end(`proxied ${request.url}`))
    server.on('connect', (request, socket) => {
      // Only this name and port lead anywhere. The proxy maps them to the local site itself, so
      // `site.test` needs no entry in DNS.
      if (request.url !== 'site.test:443') return socket.end('HTTP/1.1 403 Forbidden\r\n\r\n')
      const site = connect(Number(secureSite.split(':')[1]), '127.0.0.1')
      socket.write('HTTP/1.1 200 OK\r\n\r\n')
      // The bytes run from the client to the site and back, still encrypted, so the client checks
      // the site's certificate and not the proxy's.
      return socket.pipe(site).pipe(socket)
    })
    proxy = await start(server)
  })

  test('plain requests name the whole address', async () => {
    expect(text((await get('http://site.test/a?b', { proxy })).body)).toBe(
      'proxied http://site.test/a?b',
    )
  })

  test('secure ones go through a tunnel to a site whose certificate is trusted', async () => {
    const url = 'https://site.test/'
    // Without the extra certificate the check of the site fails, and a certificate error is not
    // one of the `socket` failures.
    await expect(get(url, { proxy })).rejects.toMatchObject({ kind: 'other' })
    const reply = await get(url, { proxy, proxyCertificate: siteCertificate })
    expect(text(reply.body)).toBe('secure')
    // Here the tunnel itself is refused with 403, before any TLS begins.
    await expect(get('https://other.test/', { proxy })).rejects.toMatchObject({ kind: 'other' })
  })
})
