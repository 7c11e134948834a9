/*
 * Runs real HTTP and WebSocket clients against servers that the app opens on the device. The
 * handlers given to `open` play the part of the app's page, while `fetch`, `ws` or a raw request
 * plays the other side. All tests share one device, so a test that restarts it with other settings
 * has to restart it again when it ends. Errors that the host logs go to a silent spy, which one
 * test inspects.
 */
import { once } from 'node:events'
import { request } from 'node:http'
import { createServer } from 'node:net'
import { setTimeout as wait } from 'node:timers/promises'
import { expect, onTestFinished, test, vi } from 'vitest'
import { WebSocket } from 'ws'
import { startDevice } from '#host/testing/start_device.ts'
import { files } from '#platform/files.ts'
import {
  closeSocket,
  type IncomingRequest,
  listen,
  type OutgoingReply,
  readBody,
  receiveFiles,
  type SocketServerHandlers,
  type SocketServerOptions,
  sendSocketMessage,
} from '#platform/sockets.ts'

const device = startDevice()
/** The log of failed requests. */
const log = vi.spyOn(console, 'error').mockImplementation(() => {})
const text = (body: string) => new TextEncoder().encode(body)
/**
 * The limit counts bytes, not characters: "数据" takes 6 of the 10.
 */
const textOf = async (request: IncomingRequest) =>
  new TextDecoder().decode(await readBody(request, 10))

/**
 * Port 0 lets the system pick a free port. The given handlers replace the default one, which
 * answers 404. A test may also close its server itself: the second close finds no server under
 * that id and does nothing.
 */
async function open(handlers: Partial<SocketServerHandlers>, options?: SocketServerOptions) {
  const server = await listen(options ?? { port: 0 }, {
    request: async () => ({ status: 404, headers: [], body: text('') }),
    ...handlers,
  })
  onTestFinished(() => server.close())
  return { ...server, url: `http://127.0.0.1:${server.port}` }
}

test('the app reads the whole request and decides the whole reply', async () => {
  const server = await open({
    request: async (request) => ({
      status: 201,
      headers: [
        ['X-Seen', `${request.method} ${request.target} ${request.remoteAddress}`],
        ['Set-Cookie', 'a=1'],
        ['Set-Cookie', 'b=2'],
      ],
      body: text(
        `${request.headers.find(([name]) => name === 'pin')?.[1]} ${await textOf(request)}`,
      ),
    }),
  })
  // The escaped slash must reach the app undecoded, and the two cookies must stay separate
  // headers, since they cannot be joined into one.
  const reply = await fetch(`${server.url}/api/list?a=%2F`, {
    method: 'POST',
    headers: { pin: '1234' },
    body: '数据',
  })
  expect(reply.status).toBe(201)
  expect(reply.headers.get('x-seen')).toBe('POST /api/list?a=%2F 127.0.0.1')
  expect(reply.headers.getSetCookie()).toEqual(['a=1', 'b=2'])
  expect(await reply.text()).toBe('1234 数据')
})

test('a body stays with its sender unless the app reads it', async () => {
  const server = await open({
    async request(request) {
      const isWanted = request.target === '/wanted'
      // A failed read becomes its error code, so the client sees the reason as the text of the
      // reply.
      const read = isWanted ? await textOf(request).catch(({ code }) => code) : 'refused'
      return { status: 200, headers: [], body: text(read) }
    },
  })
  const send = async (path: string, length: number) => {
    let sent = 0
    const body = new ReadableStream({
      async pull(controller) {
        // A client that sends slowly, and never ends.
        await wait(1)
        if (sent++ < length) controller.enqueue(text('x'))
        else controller.close()
      },
    })
    // `fetch` takes a stream as body only with `duplex: 'half'`, which the type has to add here.
    const init: RequestInit & { duplex: string } = { method: 'POST', body, duplex: 'half' }
    return (await fetch(server.url + path, init)).text()
  }
  expect(await send('/wanted', 10)).toBe('x'.repeat(10))
  expect(await send('/wanted', 11)).toBe('body_too_large')
  // This body never ends, so the reply has to be complete while the client is still sending.
  expect(await send('/', Number.POSITIVE_INFINITY)).toBe('refused')
})

test('only the upload has a time-out, not the answer to it', async () => {
  const longestSilence = 500
  await device.restart({ longestSilence })
  onTestFinished(() => device.restart())
  const server = await open({
    async request(request) {
      const read = await textOf(request)
      // Three times the allowed silence passes here without harm, because the time-out is lifted
      // as soon as the body has been read.
      await wait(3 * longestSilence)
      return { status: 200, headers: [], body: text(read) }
    },
  })
  const send = (body: BodyInit) => {
    const init: RequestInit & { duplex: string } = { method: 'POST', body, duplex: 'half' }
    return fetch(server.url, init)
  }
  expect(await (await send('whole')).text()).toBe('whole')
  // Sends four bytes, then neither continues nor closes, so the silence outlasts the 500 ms and
  // the connection is cut.
  const silent = new ReadableStream({ start: (controller) => controller.enqueue(text('half')) })
  await expect(send(silent)).rejects.toThrow()
})

test('an upload that cannot be stored fails alone', async () => {
  const server = await open({
    async request(request) {
      if (request.method === 'POST') await receiveFiles(request)
      return { status: 404, headers: [], body: text('') }
    },
  })
  await files.writeText('/temporary/uploads', 'a file where the folder should be')
  onTestFinished(() => files.remove('/temporary/uploads'))
  const body = new FormData()
  body.append('file', new Blob(['数据']), 'a.txt')
  expect((await fetch(server.url, { method: 'POST', body })).status).toBe(500)
  // The failed upload used up only its own request; the same server still answers the next one.
  expect((await fetch(server.url)).status).toBe(404)
})

test('files follow the body, whole or in part', async () => {
  await files.writeText('/documents/digits', '0123456789')
  const replies: Record<string, OutgoingReply['bodyFile']> = {
    '/all': { path: '/documents/digits' },
    '/part': { path: '/documents/digits', start: 2, end: 5 },
    '/rest': { path: '/documents/digits', start: 8, end: 99 },
    '/after': { path: '/documents/digits', start: 50 },
    '/missing': { path: '/documents/none' },
    '/outside': { path: '/../settings' },
  }
  const server = await open({
    request: async ({ target }) => ({
      status: 200,
      headers: [],
      body: text('>'),
      bodyFile: replies[target] ?? null,
    }),
  })
  const read = async (target: string) => {
    const reply = await fetch(server.url + target)
    return [reply.status, reply.headers.get('content-length'), await reply.text()]
  }
  // The length is the one byte of ">" plus the part of the file. `end` is exclusive, so 2 to 5
  // gives "234" and a length of 4.
  expect(await read('/all')).toEqual([200, '11', '>0123456789'])
  expect(await read('/part')).toEqual([200, '4', '>234'])
  // Both bounds are cut to the file's size of 10: 8 to 99 becomes 8 to 10, and a start of 50
  // leaves an empty part.
  expect(await read('/rest')).toEqual([200, '3', '>89'])
  expect(await read('/after')).toEqual([200, '1', '>'])
  // The file is opened before any header is written, so a failure can still become a plain 500.
  expect(await read('/missing')).toEqual([500, '0', ''])
  expect(await read('/outside')).toEqual([500, '0', ''])
})

test('a reply can stay open and grow until one side ends it', async () => {
  const closed = vi.fn()
  const server = await open({
    request: async ({ target }) => ({
      status: 200,
      headers: [],
      body: text('first '),
      stream: target,
    }),
    socketClosed: closed,
  })
  const reply = await fetch(`${server.url}/ended`)
  // The value of `stream` serves as the id for sending and closing. It is registered before the
  // headers go out, so it is known once `fetch` has resolved.
  await sendSocketMessage('/ended', 'second ')
  await sendSocketMessage('/ended', text('third'))
  await closeSocket('/ended')
  expect(await reply.text()).toBe('first second third')

  const leaving = new AbortController()
  await fetch(`${server.url}/left`, { signal: leaving.signal })
  leaving.abort()
  // An end is reported once for each id, also when the app itself closed the stream.
  await expect.poll(() => closed.mock.calls).toEqual([['/ended'], ['/left']])
  await expect(sendSocketMessage('/left', 'late')).rejects.toThrow()
})

test('sockets carry texts and bytes both ways', async () => {
  const messages: unknown[] = []
  const closed = vi.fn()
  const server = await open({
    // Awaiting this message would block for good: sending waits for the peer, and the peer exists
    // only after this handler has returned true.
    async openSocket(socket, { target }) {
      // Before the other side has completed its handshake.
      sendSocketMessage(socket, `hello ${target}`).catch(() => {})
      return target === '/ws/'
    },
    message(socket, message) {
      messages.push(message)
      void sendSocketMessage(socket, message)
    },
    socketClosed: closed,
  })
  const socket = new WebSocket(`${server.url}/ws/`)
  const heard: unknown[] = []
  socket.on('message', (data, isBinary) =>
    heard.push(isBinary ? [...(data as Buffer)] : String(data)),
  )
  await once(socket, 'open')
  socket.send('text')
  socket.send(Uint8Array.of(1, 2))
  await expect.poll(() => heard).toEqual(['hello /ws/', 'text', [1, 2]])
  expect(messages).toEqual(['text', Uint8Array.of(1, 2)])

  // Closing a server ends its HTTP connections but not sockets that were already upgraded, so the
  // fourth message is still echoed.
  await server.close()
  socket.send('the server is closed, this socket is not')
  await expect.poll(() => heard).toHaveLength(4)
  socket.close()
  await expect.poll(() => closed).toHaveBeenCalledOnce()
})

test('a client that disconnects before the app has answered is reported as closed', async () => {
  const closed = vi.fn()
  // Replaced for each guest below. The handler calls it to cut the connection, then waits 50 ms so
  // that the server notices before the answer arrives.
  let leave = () => {}
  const answerLate = async () => {
    leave()
    await wait(50)
  }
  const server = await open({
    async request() {
      await answerLate()
      return { status: 200, headers: [], body: text(''), stream: 'reader' }
    },
    async openSocket() {
      await answerLate()
      return true
    },
    socketClosed: closed,
  })
  for (const headers of [{}, { connection: 'Upgrade', upgrade: 'websocket' }]) {
    const guest = request(server.url, { headers }).end()
    leave = () => guest.socket?.resetAndDestroy()
    // Waiting for the error keeps the rounds apart; otherwise the second guest would overwrite
    // `leave` before the first had used it.
    await once(guest, 'error')
  }
  await expect.poll(() => closed).toHaveBeenCalledTimes(2)
  // Only the streamed reply has an id chosen here; the WebSocket's id is random.
  expect(closed).toHaveBeenCalledWith('reader')
})

test('a socket that the app does not want is refused', async () => {
  // One app declines the socket, the other has no handler for it; the client cannot tell them
  // apart.
  const refusing = [await open({ openSocket: async () => false }), await open({})]
  for (const { url } of refusing) {
    const [, reply] = await once(new WebSocket(url), 'unexpected-response')
    expect(reply.statusCode).toBe(403)
  }
})

test('the next free port is taken, and a closed server frees its own at once', async () => {
  const taken = createServer().listen(0, '127.0.0.1')
  await once(taken, 'listening')
  const { port } = taken.address() as { port: number }
  // Without `attempts` just one port is tried. With 5, the ports from `port` to `port + 4` are
  // tried in turn.
  await expect(listen({ port }, { request: vi.fn() })).rejects.toThrow('EADDRINUSE')
  const first = await open({}, { port, attempts: 5 })
  expect(first.port).toBeGreaterThan(port)
  await first.close()
  const second = await open({}, { port: first.port })
  expect(second.port).toBe(first.port)
  taken.close()
})

test('everything ends when the page has gone', async () => {
  const server = await open({ openSocket: async () => true })
  const socket = new WebSocket(server.url)
  await once(socket, 'open')
  // Listens before the restart, since the close event could otherwise pass unheard.
  const closing = once(socket, 'close')
  await device.restart()
  expect((await closing)[0]).toBe(1001)
  await expect(fetch(server.url)).rejects.toThrow()
})

test('a handler that fails is a failed request, not a failed server', async () => {
  const server = await open({
    async request({ target }) {
      if (target === '/fails') throw new Error('broken')
      // A header cannot carry these Chinese characters, so setting it throws after Content-Length
      // has been set. That length must be dropped again, or the client would wait for 5 bytes that
      // the empty 500 never sends.
      const name = target === '/odd' ? '视频.mp4' : 'video.mp4'
      const headers = [
        ['Content-Length', '5'],
        ['Content-Disposition', `attachment; filename=${name}`],
      ] as const
      return { status: 200, headers, body: text('works') }
    },
  })
  expect((await fetch(`${server.url}/fails`)).status).toBe(500)
  expect(log).toHaveBeenLastCalledWith(expect.objectContaining({ message: 'broken' }))
  const odd = await fetch(`${server.url}/odd`)
  expect([odd.status, await odd.text()]).toEqual([500, ''])
  expect(await (await fetch(server.url)).text()).toBe('works')
})
