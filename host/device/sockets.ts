/**
 * The servers that the app opens on the phone. They listen here and pass each request on to the
 * page of the app, which answers it.
 */

import { randomUUID } from 'node:crypto'
import { type FileHandle, open } from 'node:fs/promises'
import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import type { Duplex } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import { WebSocketServer } from 'ws'
import type { DeviceContext } from '#host/device/device_context.ts'
import { discardUploads, receiveUploads } from '#host/device/form_uploads.ts'
import { headerPairs } from '#host/device/header_pairs.ts'
import { BodyTooLargeError, readBody } from '#host/device/read_body.ts'
import { refuseSocket } from '#host/device/refuse_socket.ts'
import { type HostLink, LinkBrokenError } from '#platform/host_link.ts'
import { hostService, serveHostService } from '#platform/host_service.ts'
import { MissingPluginException } from '#platform/method_channel.ts'
import {
  bodyTooLarge,
  type IncomingRequest,
  type OutgoingReply,
  type SocketServerOptions,
  socketCallsChannel,
  socketsChannel,
  type UploadedFile,
} from '#platform/sockets.ts'
import { PlatformException } from '#platform/standard_codec.ts'
import { deletePatiently } from '../../scripts/patient_files.js'

/** A client that stays connected: a WebSocket, or the reader of a streamed reply. */
interface Peer {
  send(message: string | Uint8Array): Promise<void>
  close(code: number | null, reason: string | null): void
}

/** A request that the app has not answered yet. */
interface Asked {
  readonly request: IncomingMessage
  readonly uploads: UploadedFile[]
}

const goingAway = 1001
/** The time-out for the rest of a body that nobody reads, in milliseconds. */
const longestRest = 5_000
/** No time-out for whole requests, since large uploads may take hours. */
const kTimeouts = { requestTimeout: 0, headersTimeout: 60_000 }

/** Calls to a page that has disconnected fail as expected. */
function report(error: unknown): void {
  if (!(error instanceof LinkBrokenError)) console.error(error)
}

export function serveSockets({ settings, roots, pageGone }: DeviceContext, link: HostLink): void {
  const app = hostService(socketCallsChannel, link)
  const webSockets = new WebSocketServer({ noServer: true, perMessageDeflate: false })
  const servers = new Map<string, Server>()
  const peers = new Map<string, Promise<Peer>>()
  const asked = new Map<string, Asked>()

  const forget = (id: string) => {
    if (peers.delete(id)) app.socketClosed(id).catch(report)
  }

  async function answer(server: string, request: IncomingMessage, response: ServerResponse) {
    const id = randomUUID()
    const uploads: UploadedFile[] = []
    asked.set(id, { request, uploads })
    try {
      const reply = await app.request(server, headOf(id, request))
      if (reply.stream) keepOpen(reply.stream, reply, response)
      else await sendReply(reply, request, response)
    } catch (error) {
      if (response.destroyed) return // the client has disconnected
      report(error)
      if (response.headersSent) response.destroy()
      else {
        // Valid headers may have been set before the one that failed.
        for (const name of response.getHeaderNames()) response.removeHeader(name)
        response.statusCode = error instanceof MissingPluginException ? 503 : 500
        response.end()
      }
    } finally {
      asked.delete(id)
      discardRest(request)
      await discardUploads(uploads, roots).catch(report)
    }
  }

  /** Runs `read` on the body, for as long as bytes keep coming. */
  async function receive<Body>(id: string, read: (asked: Asked) => Promise<Body>): Promise<Body> {
    const found = asked.get(id)
    if (!found) throw new Error('this request has ended')
    const { socket } = found.request
    socket.setTimeout(settings.longestSilence)
    try {
      return await read(found)
    } finally {
      // After the reply, the connection has the idle time-out of the server.
      if (asked.has(id)) socket.setTimeout(0)
    }
  }

  async function sendReply(
    reply: OutgoingReply,
    request: IncomingMessage,
    response: ServerResponse,
  ) {
    if (!reply.bodyFile) {
      writeHead(reply, response)
      response.end(reply.body)
      return
    }
    const place = roots.resolve(reply.bodyFile.path)
    try {
      await using file = await open(place)
      await sendFile(file, reply, request, response)
    } finally {
      if (reply.bodyFile.isTemporary) await deletePatiently(place)
    }
  }

  function keepOpen(id: string, reply: OutgoingReply, response: ServerResponse) {
    const peer: Peer = {
      send: (message) => whenSent((sent) => response.write(message, sent)),
      close: () => response.end(),
    }
    peers.set(id, Promise.resolve(peer))
    if (response.destroyed) return forget(id) // the client has disconnected
    response.once('close', () => forget(id))
    writeHead(reply, response)
    response.flushHeaders()
    if (reply.body.length > 0) response.write(reply.body)
  }

  async function openSocket(
    server: string,
    id: string,
    request: IncomingMessage,
    socket: Duplex,
    head: Buffer,
  ): Promise<Peer> {
    const accepted = await app.openSocket(server, id, headOf(id, request))
    if (!accepted) throw new Error('the app refuses this socket')
    if (socket.destroyed) throw new Error('the other side has left')
    return new Promise((resolve, reject) => {
      socket.once('close', () => reject(new Error('the other side has left')))
      webSockets.handleUpgrade(request, socket, head, (webSocket) => {
        webSocket.on('message', (data: Buffer, isBinary) => {
          app.message(id, isBinary ? data : data.toString()).catch(report)
        })
        webSocket.on('error', () => {}) // "close" follows and tells the app
        webSocket.on('close', () => forget(id))
        resolve({
          send: (message) => whenSent((sent) => webSocket.send(message, sent)),
          close: (code, reason) => webSocket.close(code ?? undefined, reason ?? undefined),
        })
      })
    })
  }

  function upgrade(server: string, request: IncomingMessage, socket: Duplex, head: Buffer) {
    const id = randomUUID()
    socket.on('error', () => {}) // "close" follows
    // The app may send frames before the handshake is complete, so the peer has to be known first.
    const opening = Promise.resolve().then(() => openSocket(server, id, request, socket, head))
    peers.set(id, opening)
    opening.catch(() => {
      forget(id)
      if (socket.writable) refuseSocket(socket, 'The app does not take this socket.')
    })
  }

  async function listen({ port, attempts, loopbackOnly }: SocketServerOptions) {
    const id = randomUUID()
    const http = createServer(kTimeouts, (request, response) => void answer(id, request, response))
    http.on('upgrade', (request, socket, head) => upgrade(id, request, socket, head))
    const address = loopbackOnly || !settings.openServers ? '127.0.0.1' : undefined
    const bound = await listenFrom(http, port, attempts ?? 1, address)
    servers.set(id, http)
    if (pageGone.aborted) close(id)
    return { server: id, port: bound }
  }

  function close(id: string) {
    const http = servers.get(id)
    servers.delete(id)
    http?.close()
    http?.closeAllConnections()
  }

  async function peer(id: string): Promise<Peer> {
    const known = await peers.get(id)
    if (!known) throw new Error('this socket is closed')
    return known
  }

  pageGone.addEventListener('abort', () => {
    for (const id of servers.keys()) close(id)
    for (const opening of peers.values()) {
      opening.then((open) => open.close(goingAway, null)).catch(() => {})
    }
  })

  serveHostService(socketsChannel, link, {
    listen,
    close: async (server) => close(server),
    readBody: (id, largest) =>
      receive(id, async ({ request }) => {
        try {
          // The client still has to read the refusal of a body that is too large.
          return await readBody(request.iterator({ destroyOnReturn: false }), largest)
        } catch (error) {
          if (!(error instanceof BodyTooLargeError)) throw error
          throw new PlatformException(bodyTooLarge, error.message)
        }
      }),
    receiveFiles: (id) =>
      receive(id, async ({ request, uploads }) => {
        const received = await receiveUploads(request, roots)
        uploads.push(...received)
        return received
      }),
    sendMessage: async (socket, message) => (await peer(socket)).send(message),
    closeSocket: async (socket, code, reason) => {
      if (peers.has(socket)) (await peer(socket)).close(code, reason)
    },
  })
}

function headOf(id: string, request: IncomingMessage): IncomingRequest {
  return {
    id,
    method: request.method ?? 'GET',
    target: request.url ?? '/',
    headers: headerPairs(request.rawHeaders),
    remoteAddress: request.socket.remoteAddress ?? '',
  }
}

/** Reads the rest of the body, since clients read the reply only when they have sent everything. */
function discardRest(request: IncomingMessage): void {
  if (request.complete || request.destroyed) return
  const timer = setTimeout(() => request.destroy(), longestRest)
  request.once('close', () => clearTimeout(timer)).resume()
}

function writeHead({ status, headers }: OutgoingReply, response: ServerResponse): void {
  response.statusCode = status
  for (const [name, value] of headers) response.appendHeader(name, value)
}

async function sendFile(
  file: FileHandle,
  reply: OutgoingReply,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<void> {
  const { size } = await file.stat()
  const start = Math.min(reply.bodyFile?.start ?? 0, size)
  const end = Math.max(start, Math.min(reply.bodyFile?.end ?? size, size))
  writeHead(reply, response)
  // Replaces the app's own value: the file may have grown since.
  response.setHeader('content-length', reply.body.length + end - start)
  if (request.method !== 'HEAD') {
    response.write(reply.body)
    if (start < end) {
      const part = file.createReadStream({ start, end: end - 1, autoClose: false })
      await pipeline(part, response)
    }
  }
  response.end()
}

/** Settles when the bytes have been sent (back pressure), or fails with the connection. */
function whenSent(send: (sent: (error?: Error | null) => void) => void): Promise<void> {
  return new Promise((resolve, reject) => {
    send((error) => (error ? reject(error) : resolve()))
  })
}

async function listenFrom(
  server: Server,
  first: number,
  attempts: number,
  address: string | undefined,
): Promise<number> {
  for (let port = first; ; port++) {
    try {
      await new Promise<void>((resolve, reject) => {
        server.once('error', reject)
        server.listen(port, address, () => {
          server.off('error', reject)
          resolve()
        })
      })
      return (server.address() as AddressInfo).port
    } catch (error) {
      const taken = (error as NodeJS.ErrnoException).code === 'EADDRINUSE'
      if (!taken || port + 1 >= first + attempts) throw error
    }
  }
}
