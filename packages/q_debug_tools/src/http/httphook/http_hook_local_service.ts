/** A mock server on the phone itself, which answers requests with the texts of rules. */

import { findConfig } from '#packages/q_debug_tools/src/http/httphook/config_provider.ts'
import { parsedJson } from '#packages/q_debug_tools/src/http/json_text.ts'
import { debugPrint } from '#packages/q_debug_tools/src/logwatcher/debug_print.ts'
import {
  outgoingReply,
  standardRequest,
} from '#packages/q_debug_tools/src/webserver/host_replies.ts'
import { SerialQueue } from '#platform/serial_queue.ts'
import { type IncomingRequest, listen, type SocketServer } from '#platform/sockets.ts'

const firstPort = 61111

export class HttpHookLocalService {
  static readonly instance = new HttpHookLocalService()

  private server: SocketServer | null = null
  /**
   * Serialises start and stop, so that quick taps on the switch do not leave two servers behind.
   */
  private readonly switches = new SerialQueue()

  /** Starts the server, or restarts it. Rejects if no port is free. */
  start(): Promise<void> {
    return this.switches.run(async () => {
      await this.close()
      const options = { port: firstPort, attempts: 10, loopbackOnly: true }
      try {
        this.server = await listen(options, {
          request: async (request) => outgoingReply(await answer(request)),
        })
      } catch (error) {
        debugPrint(`start server error. ${error}`)
        throw error
      }
    })
  }

  stop(): Promise<void> {
    return this.switches.run(() => this.close())
  }

  /** The address of a rule's text. */
  uriOf(id: number | null): string {
    return `${this.address}?id=${id}`
  }

  serves(url: string): boolean {
    return url.startsWith(this.address)
  }

  /**
   * Without a server the port is 0, so that requests do not reach the server of another program.
   */
  private get address(): string {
    return `http://localhost:${this.server?.port ?? 0}/mapLocal`
  }

  private async close(): Promise<void> {
    const { server } = this
    this.server = null
    await server?.close()
  }
}

async function answer(incoming: IncomingRequest): Promise<Response> {
  const request = standardRequest(incoming)
  const { pathname, searchParams } = new URL(request?.url ?? 'http://nowhere')
  // Against DNS rebinding: a web page could otherwise read the texts through a host name of its
  // own.
  const [, host = ''] = incoming.headers.find(([name]) => /^host$/i.test(name)) ?? []
  if (!/^localhost(:\d+)?$/.test(host)) return new Response('Not Found', { status: 404 })
  const isServed = ['GET', 'HEAD', 'POST'].includes(request?.method ?? '')
  if (pathname !== '/mapLocal' || !isServed) return new Response('Not Found', { status: 404 })
  const id = searchParams.get('id')
  if (!id) return new Response('id required', { status: 404 })
  try {
    const config = await findConfig(Number(id))
    if (!config) return new Response(`config#${id} not found`, { status: 404 })
    const body = config.mapLocalBody ?? ''
    const type =
      parsedJson(body) !== undefined
        ? 'application/json;charset=UTF-8'
        : 'text/plain; charset=utf-8'
    return new Response(body, { headers: { 'content-type': type } })
  } catch (error) {
    debugPrint(`map local error: config#${id} ${error}`)
    return new Response('Internal Server Error', { status: 500 })
  }
}
