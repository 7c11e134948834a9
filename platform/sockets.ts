/**
 * Servers that the app opens on the phone, so that a browser in the same network can talk to it.
 * The phone listens; every request and every socket message comes to the app.
 */

import { hostLink } from '#platform/host_link.ts'
import { hostService, serveHostService, serviceContract } from '#platform/host_service.ts'
import { MissingPluginException } from '#platform/method_channel.ts'

export interface SocketServerOptions {
  /** The first port to try; the next `attempts - 1` ones are tried when it is taken. */
  readonly port: number
  readonly attempts?: number
  /** Only programs on the phone itself may come in. */
  readonly loopbackOnly?: boolean
}

/** The head of a request. Its body stays with the sender until the app asks for it. */
export interface IncomingRequest {
  /** For `readBody` and `receiveFiles`, until the reply has been sent. */
  readonly id: string
  readonly method: string
  /** Path and query as they were sent. */
  readonly target: string
  readonly headers: readonly (readonly [name: string, value: string])[]
  readonly remoteAddress: string
}

export interface UploadedFile {
  /** The name of its field in the form. */
  readonly field: string
  /** Chosen by the sender: it may contain anything. */
  readonly fileName: string
  /** Where the phone has written it. */
  readonly path: string
}

export interface OutgoingReply {
  readonly status: number
  readonly headers: readonly (readonly [name: string, value: string])[]
  readonly body: Uint8Array
  /** Sends this file after `body`, or its bytes from `start` up to, not including, `end`. */
  readonly bodyFile?: {
    readonly path: string
    readonly start?: number
    readonly end?: number
    /** It is deleted once it has been sent. */
    readonly isTemporary?: boolean
  } | null
  /**
   * Leaves the reply open under this id, which the app makes up. From then on it is used like a
   * socket: messages add to the body, closing ends it, and `socketClosed` tells that it has ended.
   */
  readonly stream?: string | null
}

export interface SocketsService {
  listen(options: SocketServerOptions): Promise<{ readonly server: string; readonly port: number }>
  /** Stops listening and drops the requests under way. Open sockets stay. */
  close(server: string): Promise<void>
  /** Fails with `bodyTooLarge` where the body has more bytes. */
  readBody(request: string, largest: number): Promise<Uint8Array>
  /**
   * Writes the files of a form to the phone's disk, however large they are. Files that are still
   * there after the reply are deleted.
   */
  receiveFiles(request: string): Promise<UploadedFile[]>
  /** Settles when the message has left. */
  sendMessage(socket: string, message: string | Uint8Array): Promise<void>
  closeSocket(socket: string, code: number | null, reason: string | null): Promise<void>
}

/** The code of the failure. */
export const bodyTooLarge = 'body_too_large'

export const socketsChannel = serviceContract<SocketsService>('plumo.host/sockets')

/** The calls of the host to the app about its servers. */
export interface SocketCallsService {
  request(server: string, request: IncomingRequest): Promise<OutgoingReply>
  /** Whether the app accepts the socket. */
  openSocket(server: string, socket: string, request: IncomingRequest): Promise<boolean>
  message(socket: string, message: string | Uint8Array): Promise<void>
  socketClosed(socket: string): Promise<void>
}

export const socketCallsChannel = serviceContract<SocketCallsService>('plumo.host/sockets/calls')

export interface SocketServerHandlers {
  request(request: IncomingRequest): Promise<OutgoingReply>
  /** False refuses the socket. Without this handler every socket is refused. */
  openSocket?(socket: string, request: IncomingRequest): Promise<boolean>
  message?(socket: string, message: string | Uint8Array): void
  socketClosed?(socket: string): void
}

export interface SocketServer {
  readonly port: number
  close(): Promise<void>
}

const service = hostService(socketsChannel)
const servers = new Map<string, SocketServerHandlers>()
/** The handlers of each open socket, also after its server has been closed. */
const sockets = new Map<string, SocketServerHandlers>()

export async function listen(
  options: SocketServerOptions,
  handlers: SocketServerHandlers,
): Promise<SocketServer> {
  const { server, port } = await service.listen(options)
  servers.set(server, handlers)
  return {
    port,
    async close() {
      servers.delete(server)
      await service.close(server)
    },
  }
}

/** The part of a body that is not read is discarded. */
export const readBody = ({ id }: IncomingRequest, largest: number) => service.readBody(id, largest)

export const receiveFiles = ({ id }: IncomingRequest) => service.receiveFiles(id)

export const sendSocketMessage = (socket: string, message: string | Uint8Array) =>
  service.sendMessage(socket, message)

export const closeSocket = (
  socket: string,
  code: number | null = null,
  reason: string | null = null,
) => service.closeSocket(socket, code, reason)

serveHostService(socketCallsChannel, hostLink, {
  async request(server, request) {
    const handlers = openServer(server)
    const reply = await handlers.request(request)
    if (reply.stream) sockets.set(reply.stream, handlers)
    return reply
  },
  async openSocket(server, socket, request) {
    const handlers = openServer(server)
    const accepted = (await handlers.openSocket?.(socket, request)) ?? false
    if (accepted) sockets.set(socket, handlers)
    return accepted
  },
  async message(socket, message) {
    sockets.get(socket)?.message?.(socket, message)
  },
  async socketClosed(socket) {
    const handlers = sockets.get(socket)
    sockets.delete(socket)
    handlers?.socketClosed?.(socket)
  },
})

function openServer(server: string): SocketServerHandlers {
  const handlers = servers.get(server)
  if (!handlers) throw new MissingPluginException('this server is closed')
  return handlers
}
