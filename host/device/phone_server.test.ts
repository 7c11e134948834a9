/*
 * Starts a real phone on a free port, with a tiny page and a data folder in a temporary directory,
 * and talks to it over HTTP and WebSocket as a browser would. The module's variables hold the
 * running phone, its host and the cookie that came with its page. The tests share these and the
 * files they write, so their order counts: the last one starts the phone anew, after which
 * `cookie` is outdated. `get` sends single requests, while `connectToPhone` opens a link through
 * the stubbed global `WebSocket`.
 */
import { once } from 'node:events'
import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises'
import { createServer, request } from 'node:http'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { text } from 'node:stream/consumers'
import { afterAll, beforeAll, describe, expect, test, vi } from 'vitest'
import { WebSocket } from 'ws'
import { networkSwitchChannel } from '#host/device/connectivity.ts'
import { builtPage } from '#host/device/page_source.ts'
import { type PhoneServer, startPhone } from '#host/device/phone_server.ts'
import { readSettings } from '#host/device/settings.ts'
import { connectivityChangesChannel } from '#platform/connectivity.ts'
import { eventChannel } from '#platform/event_channel.ts'
import { filesChannel } from '#platform/files.ts'
import { LinkBrokenError } from '#platform/host_link.ts'
import { hostService } from '#platform/host_service.ts'
import { type LinkState, socketLink } from '#platform/socket_link.ts'
import { webPagesChannel } from '#platform/web_pages.ts'

let folder: string
let phone: PhoneServer
let host: string
let cookie: string
/** The sockets that the page's end has opened. */
const sockets: WebSocket[] = []

/**
 * Port 0 lets the system choose a free port; a given one brings the phone back at its old address.
 * The data folder stays the same between starts, but each start makes a new token for the cookie.
 */
const startAgain = async (port: number) => {
  phone = await startPhone(readSettings({ PLUMO_DATA: join(folder, 'data') }), port, () =>
    builtPage(join(folder, 'page')),
  )
  host = new URL(phone.url).host
}

beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'plumo-server-'))
  await mkdir(join(folder, 'page/code'), { recursive: true })
  await writeFile(join(folder, 'page/index.html'), '<title>Plumo</title>')
  await writeFile(join(folder, 'page/code/main-1a2b.js'), 'start()')
  // This file and the next are there to be refused: one has a hidden name within the page's
  // folder, the other lies just above that folder.
  await writeFile(join(folder, 'page/.made_from'), 'private')
  await writeFile(join(folder, 'secret.txt'), 'private')
  await startAgain(0)
  // Keeps the name and value only, as a browser sends them back: "phone_80=abc; Path=/" becomes
  // "phone_80=abc". The name contains the port, so the cookie fits this port alone.
  cookie = (await fetch(phone.url)).headers.get('set-cookie')?.split(';')[0] ?? ''
  vi.stubGlobal(
    'WebSocket',
    class extends WebSocket {
      /**
       * Adds the origin and the cookie, which a browser would send by itself. Both variables are
       * read anew for each socket.
       */
      constructor(url: URL) {
        super(url, { origin: `http://${host}`, headers: { cookie } })
        this.on('error', () => {}) // "close" follows
        sockets.push(this)
      }
    },
  )
})

afterAll(async () => {
  phone.close()
  await rm(folder, { recursive: true, maxRetries: 3 })
})

/** Sends any header, also those that fetch() keeps to itself. */
async function get(path: string, headers: Record<string, string> = {}, method = 'GET') {
  // The path is an option of its own and so goes out as written. Parsed as part of the URL,
  // "/../secret.txt" would become "/secret.txt", and the tests of such paths would prove nothing.
  const outgoing = request(new URL(phone.url), { path, method, headers }).end()
  const [reply] = await once(outgoing, 'response')
  return { status: reply.statusCode, headers: reply.headers, body: await text(reply) }
}

/**
 * Each call makes a link of its own, as another page would. `states` collects in order what the
 * link reports, so a test can check the whole course afterwards.
 */
function connectToPhone() {
  const link = socketLink(`http://${host}/link`)
  const states: LinkState[] = []
  link.state.subscribe((state) => states.push(state))
  return { link, states, files: hostService(filesChannel, link) }
}

describe('the page', () => {
  test('comes with a cookie that scripts and other sites cannot use', async () => {
    const { status, headers, body } = await get('/')
    expect([status, body]).toEqual([200, '<title>Plumo</title>'])
    // The token's 32 random bytes are 256 bits; at 6 bits for each base64url character that makes
    // 43 characters without padding.
    expect(headers['set-cookie']?.[0]).toMatch(
      /^phone_\d+=[\w-]{43}; Path=\/; HttpOnly; SameSite=Strict$/,
    )
    expect(headers['cache-control']).toBe('no-store')
    expect(headers['content-security-policy']).toBe("frame-ancestors 'none'")
  })

  test('has parts that are kept for ever where their name tells their version', async () => {
    const { headers } = await get('/code/main-1a2b.js')
    expect(headers['cache-control']).toContain('immutable')
    expect(headers['content-type']).toContain('javascript')
  })

  test.each([
    '/none.js',
    '/code',
    '/.made_from',
    '/../secret.txt',
    '/%2e%2e/secret.txt',
    '/..%2fsecret.txt',
    '/x%5c..%5c..%5csecret.txt',
    '/a%00',
  ])('has no %s', async (path) => {
    // Either status will do, as long as nothing is served. "/..%2fsecret.txt" passes URL parsing
    // unchanged; the page source decodes it to "/../secret.txt" and turns it down for the segment
    // that starts with a dot.
    expect((await get(path)).status).toBeOneOf([400, 404])
  })
})

describe('files', () => {
  const path = `/files${encodeURI('/documents/新 视频.mp4')}`
  // Each digit equals its offset, so the expected bodies can be read off the ranges: "bytes=2-4"
  // gives "234", with both ends included.
  beforeAll(() => connectToPhone().files.write('/documents/新 视频.mp4', Buffer.from('0123456789')))

  test.each([
    ['all of it', undefined, 200, '0123456789', undefined],
    ['a part', 'bytes=2-4', 206, '234', 'bytes 2-4/10'],
    ['the rest', 'bytes=7-', 206, '789', 'bytes 7-9/10'],
    ['the end', 'bytes=-2', 206, '89', 'bytes 8-9/10'],
    ['more than there is', 'bytes=8-99', 206, '89', 'bytes 8-9/10'],
    ['what lies behind the end', 'bytes=10-', 416, '', 'bytes */10'],
    ['several parts, which come as one', 'bytes=0-1,4-5', 200, '0123456789', undefined],
  ])('%s', async (_, range, status, body, contentRange) => {
    const reply = await get(path, { cookie, ...(range && { range }) })
    expect(reply).toMatchObject({ status, body })
    expect(reply.headers['content-range']).toBe(contentRange)
    expect(reply.headers['content-type']).toBe('video/mp4')
    // HEAD must announce the same length as GET, but send no body.
    const head = await get(path, { cookie, ...(range && { range }) }, 'HEAD')
    expect(head.headers['content-length']).toBe(reply.headers['content-length'])
    expect(head).toMatchObject({ status, body: '' })
  })

  test('come to players in portions, so that a paused film keeps no connection', async () => {
    const { files } = connectToPhone()
    await files.write('/documents/long.mp4', new Uint8Array(5_000_000))
    const ask = (range: string, kind: string) =>
      get('/files/documents/long.mp4', { cookie, range, 'sec-fetch-dest': kind }, 'HEAD')
    // A portion is 2 MiB, or 2097152 bytes, so its last offset is 2097151. From 4500000 on only
    // 500000 bytes are left, which fit into one portion. A request of another kind than "video"
    // gets the full range.
    expect((await ask('bytes=0-', 'video')).headers['content-range']).toBe(
      'bytes 0-2097151/5000000',
    )
    expect((await ask('bytes=4500000-', 'video')).headers['content-length']).toBe('500000')
    expect((await ask('bytes=0-', 'empty')).headers['content-length']).toBe('5000000')
  })

  test('are sent again only when they have changed', async () => {
    const { files } = connectToPhone()
    const tag = (await get(path, { cookie })).headers.etag ?? ''
    expect(await get(path, { cookie, 'if-none-match': tag })).toMatchObject({
      status: 304,
      body: '',
    })
    // While the tag still fits, the range is honoured. Below, the same request gets the whole new
    // file with 200, so a client cannot join parts of two versions.
    expect(await get(path, { cookie, 'if-range': tag, range: 'bytes=0-1' })).toMatchObject({
      status: 206,
    })
    // Ten bytes, as before: the length alone does not show the change.
    await files.write('/documents/新 视频.mp4', Buffer.from('abcdefghij'))
    const changed = { status: 200, body: 'abcdefghij' }
    expect(await get(path, { cookie, 'if-none-match': tag })).toMatchObject(changed)
    expect(await get(path, { cookie, 'if-range': tag, range: 'bytes=0-1' })).toMatchObject(changed)
  })

  test.each([
    '/files/documents/none',
    '/files/documents',
    '/files/etc/passwd',
    '/files/documents/..%2f..%2fdevice.json',
  ])('are not found outside of the app: %s', async (outside) => {
    // A path outside of the roots makes `resolve` throw a PlatformException, which the phone
    // answers with 400.
    expect((await get(outside, { cookie })).status).toBeOneOf([400, 404])
  })
})

describe('only the page can connect', () => {
  // The headers come from functions because the table is built while tests are collected, before
  // `beforeAll` has set `cookie`.
  test.each<[string, () => Record<string, string>]>([
    ['without the cookie', () => ({})],
    [
      'with the cookie of another start',
      () => ({ cookie: cookie.replace(/=.*/, `=${'a'.repeat(43)}`) }),
    ],
    ['from another site', () => ({ cookie, origin: 'https://evil.example' })],
    ['from another port', () => ({ cookie, origin: 'http://localhost:1' })],
    ['as a picture on another site', () => ({ cookie, 'sec-fetch-site': 'cross-site' })],
    ['through a foreign name for this machine', () => ({ cookie, host: 'evil.example' })],
  ])('%s', async (_, headers) => {
    // A foreign host name gets 421 from the check that runs before the routes; the other cases get
    // 403 from the files' route.
    expect((await get('/files/documents/none', headers())).status).toBeOneOf([403, 421])
    // This is the imported class, not the stubbed global, so it sends no cookie or origin beyond
    // those of the case.
    const socket = new WebSocket(`${phone.url}link?page=stranger`, { headers: headers() })
    const outcome = await Promise.race([
      once(socket, 'close').then(([code]) => code),
      once(socket, 'unexpected-response').then(([, reply]) => reply.statusCode),
    ])
    // A refusal may come as an HTTP reply to the handshake or, once the socket is open, as the
    // close code 4401.
    expect(outcome).toBeOneOf([403, 4401])
  })

  test('not a page of the web that the phone shows in the app', async () => {
    const { link, files } = connectToPhone()
    await files.write('/documents/private.txt', Buffer.from('private'))
    // The site's own address is allowed, so `open` succeeds; the redirect to the phone shows only
    // when the page is fetched, and must fail there with 502.
    const site = createServer((_, response) => {
      response.writeHead(302, { location: phone.url }).end()
    })
    await once(site.listen(0, 'localhost'), 'listening')
    const { port } = site.address() as AddressInfo
    const open = (url: string) =>
      hostService(webPagesChannel, link).open(url, {
        channel: 'App',
        startScript: '',
        appOrigin: `http://${host}`,
      })

    const address = await open(`http://localhost:${port}/`)
    const headers = { 'sec-fetch-dest': 'iframe', 'sec-fetch-site': 'cross-site' }
    expect((await fetch(address, { headers })).status).toBe(502)
    const phonePort = new URL(phone.url).port
    const ownAddresses = [
      phone.url,
      `http://127.1:${phonePort}/files/documents/private.txt`,
      address,
    ]
    for (const url of ownAddresses) {
      await expect(open(url)).rejects.toMatchObject({ code: 'bad_address' })
    }
    site.close()
  })

  test('a client that sends broken frames harms no other', async () => {
    const headers = {
      connection: 'Upgrade',
      upgrade: 'websocket',
      'sec-websocket-version': '13',
      'sec-websocket-key': Buffer.alloc(16).toString('base64'),
    }
    // The handshake is made by hand, since a proper client would mask its frames. It has no
    // cookie, yet the test waits for the upgrade: a stranger's frames can reach the phone before
    // it closes the socket.
    const client = request(new URL('/link?page=stranger', phone.url), { headers }).end()
    const [, socket] = await once(client, 'upgrade')
    // Without the mask that every frame of a client has.
    socket.resume().end(Uint8Array.of(0x82, 1, 0))
    await once(socket, 'close')
    expect((await get('/')).status).toBe(200)
  })
})

describe('the link', () => {
  test('carries large messages both ways', async () => {
    const { files } = connectToPhone()
    const content = Buffer.alloc(5_000_000, 'video')
    await files.write('/documents/large', content)
    expect(content.equals(await files.read('/documents/large'))).toBe(true)
  })

  test('comes back by itself, and the phone goes on with what it did for the page', async () => {
    const { link, states, files } = connectToPhone()
    const connections: unknown[] = []
    eventChannel(connectivityChangesChannel, link).subscribe((next) => connections.push(next))
    // The answer shows that the link is open, so the cut below hits a working connection.
    await files.list('/documents')

    // Not awaited, so that the socket is cut while the answer is outstanding. Such a call fails,
    // whereas the next one succeeds over the new connection without a new link.
    const running = files.freeSpace()
    sockets.at(-1)?.terminate()
    await expect(running).rejects.toBeInstanceOf(LinkBrokenError)
    expect(await files.list('/support')).toEqual([])
    expect(states).toEqual(['open', 'connecting', 'open'])

    const { setConnection } = hostService(networkSwitchChannel, link)
    await setConnection('none')
    await setConnection('wifi')
    // The subscription dates from before the cut and still delivers, though nobody has subscribed
    // again.
    expect(connections).toEqual(['none', 'wifi'])
  })

  test('a broken frame ends its socket only', async () => {
    const [first, second] = [connectToPhone(), connectToPhone()]
    await Promise.all([first.files.freeSpace(), second.files.freeSpace()])
    // The last two sockets are those of `first` and `second`, in this order; only the first is
    // taken.
    const [socket] = sockets.slice(-2)
    socket?.send(Uint8Array.of(99, 0, 0, 0, 0))
    expect((await once(socket as WebSocket, 'close'))[0]).toBe(1007)
    expect(await first.files.list('/support')).toEqual([])
    expect(second.states).toEqual(['open'])
  })

  test('has ended for a page when the phone was started anew', async () => {
    const { states, files } = connectToPhone()
    await files.freeSpace()
    phone.close()
    // The same port, so that the old link finds the new phone. It still sends the cookie of the
    // first start, and must end instead of trying on.
    await startAgain(Number(host.split(':')[1]))
    await expect.poll(() => states.at(-1)).toBe('ended')
  })
})
