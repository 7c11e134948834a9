/**
 * The web server with which browsers in the same network inspect the running app. Each call needs
 * the PIN, or the token if it only reads; the files of the browser's page are public.
 */

import { debugPrint } from '#packages/q_debug_tools/src/logwatcher/debug_print.ts'
import {
  type AbsAppHandler,
  ok,
  pathOf,
  reply,
  tooManyTries,
} from '#packages/q_debug_tools/src/webserver/abs_app_handler.ts'
import { type Access, accessFor } from '#packages/q_debug_tools/src/webserver/access.ts'
import { tellClosed } from '#packages/q_debug_tools/src/webserver/closed_sockets.ts'
import { forwardToPages } from '#packages/q_debug_tools/src/webserver/forward_to_pages.ts'
import { makeHandlers } from '#packages/q_debug_tools/src/webserver/handlers/handlers.ts'
import {
  outgoingReply,
  standardRequest,
  withBody,
  withFiles,
} from '#packages/q_debug_tools/src/webserver/host_replies.ts'
import { PhoneIdentity } from '#packages/q_debug_tools/src/webserver/phone_identity.ts'
import { PinCheck } from '#packages/q_debug_tools/src/webserver/pin_and_token.ts'
import * as WebSocketHandler from '#packages/q_debug_tools/src/webserver/web_socket_handler.ts'
import { wifiAddress } from '#platform/device_info.ts'
import { SerialQueue } from '#platform/serial_queue.ts'
import { bodyTooLarge, type IncomingRequest, listen, type SocketServer } from '#platform/sockets.ts'
import { PlatformException } from '#platform/standard_codec.ts'
import { Notifier } from '#toolkit/notifier.ts'

const firstPort = 9000
/** The size limits for bodies in bytes, with and without a PIN. */
const largestBody = 64 * 1024 ** 2
const largestOpenBody = 1_000

export class WebServer {
  static readonly instance = new WebServer()

  readonly started = new Notifier(false)
  /** The server with the files of the browser's page. Set before the first start. */
  staticContentOrigin = ''

  private server: SocketServer | null = null
  private handlers: readonly AbsAppHandler[] = []
  private wifiAddress = ''
  private pinCheck: PinCheck | null = null
  private phone: PhoneIdentity | null = null
  /**
   * Serialises start and stop, so that quick taps on the switch do not leave two servers behind.
   */
  private readonly switches = new SerialQueue()

  get pin(): string {
    return this.pinCheck?.pin ?? ''
  }

  /** Changes with each start. It is sent to browsers that have given the PIN. */
  token = ''

  get url(): string {
    return this.wifiAddress
      ? `http://${this.wifiAddress}:${this.server?.port ?? firstPort}`
      : 'Wifi not connected'
  }

  /** Starts the server, or restarts it. Rejects if no port is free. */
  start(): Promise<void> {
    return this.switches.run(async () => {
      await this.close()
      try {
        await this.open()
      } catch (error) {
        debugPrint(`start server error. ${error}`)
        await this.close()
        throw error
      }
    })
  }

  stop(): Promise<void> {
    return this.switches.run(async () => {
      if (!this.server) return
      await this.close()
      this.pinCheck?.unlock()
      WebSocketHandler.disconnectAll()
    })
  }

  private async open(): Promise<void> {
    this.token = crypto.randomUUID()
    this.pinCheck ??= await PinCheck.load()
    this.phone ??= await PhoneIdentity.load()
    this.wifiAddress = (await wifiAddress()) ?? ''
    this.handlers = makeHandlers(this.pinCheck, this.token, this.phone)
    this.server = await listen(
      { port: firstPort, attempts: 10 },
      {
        request: async (request) => outgoingReply(await this.answer(request)),
        openSocket: async (socket, request) => this.openSocket(socket, request),
        message: WebSocketHandler.receive,
        socketClosed: tellClosed,
      },
    )
    this.phone.port = this.server.port
    this.started.value = true
  }

  private async close(): Promise<void> {
    const { server, handlers } = this
    this.server = null
    this.handlers = []
    this.started.value = false
    for (const handler of handlers) handler.dispose()
    await server?.close()
  }

  private async answer(incoming: IncomingRequest): Promise<Response> {
    const head = standardRequest(incoming)
    if (!head) return new Response('Bad Request', { status: 400 })
    try {
      const response = await this.route(head, incoming)
      debugPrint(`${response.status} ${head.method} ${withoutSecrets(head.url)}`)
      return response
    } catch (error) {
      debugPrint(`handler request error: ${pathOf(head.url)}\n${error}`)
      const isTooLarge = error instanceof PlatformException && error.code === bodyTooLarge
      return reply({ error: String(error) }, isTooLarge ? 413 : 500, 'server error')
    }
  }

  private async route(head: Request, incoming: IncomingRequest): Promise<Response> {
    const { method, url } = head
    const path = pathOf(url)
    if (method === 'OPTIONS') return ok()
    const access = this.accessFor(incoming, url)
    if (access === 'locked') return tooManyTries()
    if (access === 'refused') return reply({ path: path.slice(1) }, 403, 'auth failed')

    const isReading = method === 'GET' || method === 'HEAD'
    if (isReading && path === '/') {
      return new Response(null, { status: 303, headers: { location: 'index.html' } })
    }
    const handler = this.handlers.find(({ prefix }) => path.startsWith(prefix))
    const response = await handler?.answer(await wholeRequest(head, incoming, access))
    if (response) {
      // A file that is opened as a page must not run scripts, which would have the tester's rights.
      response.headers.set('content-security-policy', 'sandbox')
      return response
    }
    if (isReading) return forwardToPages(head, this.staticContentOrigin)
    return new Response('Page not found', { status: 404 })
  }

  private accessFor(incoming: IncomingRequest, url: string): Access {
    const { pinCheck, token } = this
    return pinCheck ? accessFor(incoming, new URL(url), { pinCheck, token }) : 'refused'
  }

  private openSocket(socket: string, incoming: IncomingRequest): boolean {
    const head = standardRequest(incoming)
    if (!head || this.accessFor(incoming, head.url) !== 'granted') return false
    const path = pathOf(head.url)
    if (!path.startsWith('/ws/')) {
      const handler = this.handlers.find(({ prefix }) => path.startsWith(prefix))
      return handler?.openSocket(socket, path.slice(handler.prefix.length - 1)) ?? false
    }
    WebSocketHandler.addConnection(socket, this.token)
    return true
  }
}

/**
 * Reads the body, after the permission was checked. HEAD is handled as GET; the phone drops the
 * body.
 */
async function wholeRequest(
  head: Request,
  incoming: IncomingRequest,
  access: Access,
): Promise<Request> {
  if (head.method === 'HEAD') return new Request(head, { method: 'GET' })
  if (access !== 'granted') return withBody(head, incoming, largestOpenBody)
  const isForm = /^multipart\/form-data\b/i.test(head.headers.get('content-type') ?? '')
  return isForm ? withFiles(head, incoming) : withBody(head, incoming, largestBody)
}

/** The URL for the log, which browsers can read and testers may copy. */
function withoutSecrets(url: string): string {
  const { pathname, searchParams } = new URL(url)
  for (const name of ['Pin', 'Token']) if (searchParams.has(name)) searchParams.set(name, '***')
  return searchParams.size ? `${pathname}?${searchParams}` : pathname
}
