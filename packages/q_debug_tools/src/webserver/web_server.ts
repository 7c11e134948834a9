/**
 * The server through which a browser in the same network looks into the running app. Each call
 * needs the PIN, or for reading the token; only the browser's page itself is open to everybody.
 */

import { debugPrint } from '#packages/q_debug_tools/src/logwatcher/debug_print.ts'
import {
  type AbsAppHandler,
  ok,
  pathOf,
  reply,
  tooManyTries,
} from '#packages/q_debug_tools/src/webserver/abs_app_handler.ts'
import { tellClosed } from '#packages/q_debug_tools/src/webserver/closed_sockets.ts'
import { forwardToPages } from '#packages/q_debug_tools/src/webserver/forward_to_pages.ts'
import { makeHandlers } from '#packages/q_debug_tools/src/webserver/handlers/handlers.ts'
import {
  outgoingReply,
  standardRequest,
} from '#packages/q_debug_tools/src/webserver/host_replies.ts'
import {
  type Access,
  loadPin,
  PinCheck,
} from '#packages/q_debug_tools/src/webserver/pin_and_token.ts'
import * as WebSocketHandler from '#packages/q_debug_tools/src/webserver/web_socket_handler.ts'
import { wifiAddress } from '#platform/device_info.ts'
import { SerialQueue } from '#platform/serial_queue.ts'
import { type IncomingRequest, listen, type SocketServer } from '#platform/sockets.ts'
import { Notifier } from '#toolkit/notifier.ts'

const firstPort = 9000

export class WebServer {
  static readonly instance = new WebServer()

  readonly started = new Notifier(false)
  /** Where the files of the browser's page are; set before the first start. */
  staticContentOrigin = ''

  private server: SocketServer | null = null
  private handlers: readonly AbsAppHandler[] = []
  private wifiAddress = ''
  private pinCode: string | null = null
  private pinCheck = new PinCheck('')
  /** Quick taps on a switch must not leave two servers behind. */
  private readonly switches = new SerialQueue()

  get pin(): string {
    return this.pinCode ?? ''
  }

  /** A new one with each start. Browsers that have given the PIN get it. */
  token = ''

  get url(): string {
    return this.wifiAddress
      ? `http://${this.wifiAddress}:${this.server?.port ?? firstPort}`
      : 'Wifi not connected'
  }

  /** Starts it anew where it runs already. Fails where no port is free. */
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
      WebSocketHandler.disconnectAll()
    })
  }

  private async open(): Promise<void> {
    this.token = crypto.randomUUID()
    this.pinCode ??= await loadPin()
    this.pinCheck = new PinCheck(this.pinCode)
    this.wifiAddress = (await wifiAddress()) ?? ''
    this.handlers = makeHandlers(this.pinCheck, this.token)
    this.server = await listen(
      { port: firstPort, attempts: 10 },
      {
        request: async (request) => outgoingReply(await this.answer(request)),
        mayUpload: (request) => this.mayUpload(request),
        openSocket: async (socket, request) => this.openSocket(socket, request),
        message: WebSocketHandler.receive,
        socketClosed: tellClosed,
      },
    )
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
    const request = standardRequest(incoming)
    if (!request) return new Response('Bad Request', { status: 400 })
    try {
      const response = await this.route(request)
      debugPrint(`${response.status} ${request.method} ${withoutSecrets(request.url)}`)
      return response
    } catch (error) {
      debugPrint(`handler request error: ${pathOf(request.url)}\n${error}`)
      return reply({ error: String(error) }, 500, 'server error')
    }
  }

  private async route(request: Request): Promise<Response> {
    const { method, url } = request
    const path = pathOf(url)
    if (method === 'OPTIONS') return ok()
    const access = this.accessFor(request)
    if (access === 'locked') return tooManyTries()
    if (access === 'refused') return reply({ path: path.slice(1) }, 403, 'auth failed')

    const isReading = method === 'GET' || method === 'HEAD'
    if (isReading && path === '/') {
      return new Response(null, { status: 303, headers: { location: 'index.html' } })
    }
    // A handler answers GET; the phone leaves out the body for HEAD.
    const asked = method === 'HEAD' ? new Request(request, { method: 'GET' }) : request
    for (const handler of this.handlers) {
      const response = path.startsWith(handler.prefix) && (await handler.answer(asked))
      if (response) return response
    }
    if (isReading) return forwardToPages(request, this.staticContentOrigin)
    return new Response('Page not found', { status: 404 })
  }

  /** The path is the one that the routes are matched with: no other spelling gets past this. */
  private accessFor({ url, method, headers }: Request): Access {
    const path = pathOf(url).slice(1)
    const isGuarded = /^(api|ws)/.test(path) && !path.startsWith('api/pin/check')
    if (!isGuarded) return 'granted'
    const given = (name: string) => headers.get(name) ?? new URL(url).searchParams.get(name) ?? ''
    // Whoever has the token has given the PIN before, and is not locked out with attackers.
    const isKnown = given('Token') === this.token
    if (isKnown && (method === 'GET' || given('Pin') === this.pin)) return 'granted'
    return this.pinCheck.check(given('Pin'))
  }

  private mayUpload(incoming: IncomingRequest): boolean {
    const request = standardRequest(incoming)
    return request !== undefined && this.accessFor(request) === 'granted'
  }

  private openSocket(socket: string, incoming: IncomingRequest): boolean {
    const request = standardRequest(incoming)
    if (!request || this.accessFor(request) !== 'granted') return false
    const path = pathOf(request.url)
    if (!path.startsWith('/ws/')) {
      const handler = this.handlers.find(({ prefix }) => path.startsWith(prefix))
      return handler?.openSocket(socket, path.slice(handler.prefix.length - 1)) ?? false
    }
    WebSocketHandler.addConnection(socket, this.token)
    return true
  }
}

/** Lines are pushed to browsers, and may be copied. */
function withoutSecrets(url: string): string {
  const { pathname, searchParams } = new URL(url)
  for (const name of ['Pin', 'Token']) if (searchParams.has(name)) searchParams.set(name, '***')
  return searchParams.size ? `${pathname}?${searchParams}` : pathname
}
