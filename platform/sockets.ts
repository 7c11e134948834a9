/**
 * Servers that the app opens on the phone, so that a browser in the same network can talk to it.
 * The phone listens; every request and every socket message comes to the app.
 */

import { hostService } from '#platform/host_service.ts'
import { MethodChannel, MissingPluginException } from '#platform/method_channel.ts'

export interface SocketServerOptions {
  /** The first port to try; the next `attempts - 1` ones are tried when it is taken. */
  readonly port: number
  readonly attempts?: number
  /** Only programs on the phone itself may come in. */
  readonly loopbackOnly?: boolean
}

export interface IncomingRequest {
  readonly method: string
  /** Path and query as they were sent. */
  readonly target: string
  readonly headers: readonly (readonly [name: string, value: string])[]
  readonly body: Uint8Array
  readonly remoteAddress: string
}

export interface OutgoingReply {
  readonly status: number
  readonly headers: readonly (readonly [name: string, value: string])[]
  readonly body: Uint8Array
  /** Sends this file, or this part of it, after `body`. */
  readonly bodyFile?: {
    readonly path: string
    readonly start?: number
    readonly end?: number
  } | null
}

export interface SocketsService {
  listen(options: SocketServerOptions): Promise<{ readonly server: string; readonly port: number }>
  /** Stops listening and ends all connections. */
  close(server: string): Promise<void>
  sendMessage(socket: string, message: string | Uint8Array): Promise<void>
  closeSocket(socket: string, code: number | null, reason: string | null): Promise<void>
}

export const socketsChannel = 'plumo.host/sockets'
/**
 * The host's calls to the app, each with a list of arguments: "request" [server, IncomingRequest]
 * → OutgoingReply; "openSocket" [server, socket, IncomingRequest] → whether it is accepted;
 * "message" [server, socket, text or bytes]; "socketClosed" [server, socket].
 */
export const socketCallsChannel = 'plumo.host/sockets/calls'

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

const service = hostService<SocketsService>(socketsChannel)
const servers = new Map<string, SocketServerHandlers>()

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

export const sendSocketMessage = (socket: string, message: string | Uint8Array) =>
  service.sendMessage(socket, message)

export const closeSocket = (
  socket: string,
  code: number | null = null,
  reason: string | null = null,
) => service.closeSocket(socket, code, reason)

new MethodChannel(socketCallsChannel).setMethodCallHandler((call) => {
  const [server, ...values] = call.arguments as [string, ...unknown[]]
  const handlers = servers.get(server)
  if (!handlers) throw new MissingPluginException(`the server of "${call.method}" is closed`)
  switch (call.method) {
    case 'request':
      return handlers.request(values[0] as IncomingRequest)
    case 'openSocket':
      return handlers.openSocket?.(values[0] as string, values[1] as IncomingRequest) ?? false
    case 'message':
      return handlers.message?.(values[0] as string, values[1] as string | Uint8Array)
    case 'socketClosed':
      return handlers.socketClosed?.(values[0] as string)
    default:
      throw new MissingPluginException(call.method)
  }
})
