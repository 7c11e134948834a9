/** A phone, a server that each test gives its answers, and the network client between them. */

import { once } from 'node:events'
import { createServer, type IncomingHttpHeaders, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { text } from 'node:stream/consumers'
import { afterAll, afterEach } from 'vitest'
import { networkSwitchChannel } from '#host/device/connectivity.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { HttpManager } from '#packages/plumo_network/index.ts'
import { hostService } from '#platform/host_service.ts'

interface ReceivedCall {
  readonly host: string
  readonly path: string
  readonly headers: IncomingHttpHeaders
  readonly body: string
}

/**
 * Has to end or destroy the response itself, or the client waits until it times out.
 */
type Answer = (response: ServerResponse, call: ReceivedCall) => void

export const json = (value: unknown, status = 200): Answer => {
  return (response) => {
    response.writeHead(status, { 'content-type': 'application/json; charset=utf-8' })
    response.end(JSON.stringify(value))
  }
}

/** Call it once at the top of a test file. */
export async function startNetwork() {
  const calls: ReceivedCall[] = []
  // An object, so that the running server picks up whatever answer is set at the time of each
  // call.
  const answers = { next: json({ result: 1 }) }
  const server = createServer(async (request, response) => {
    const { headers, url: path = '' } = request
    // The body is read to its end first, so `calls` holds only requests that arrived whole.
    const call = { host: headers.host ?? '', path, headers, body: await text(request) }
    calls.push(call)
    answers.next(response, call)
  })
  // Port 0 lets the system choose a free one, which is known only once the server listens.
  await once(server.listen(0, '127.0.0.1'), 'listening')
  const origin = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  const { dataFolder } = startDevice({
    siteAddresses: { '.plumo.example': origin, '.shop.com.cn': origin },
  })
  afterEach(() => {
    // Emptied in place, because the tests hold on to this very array. `events` and `cookies` are
    // not reset here and carry over to the next test.
    calls.length = 0
    answers.next = json({ result: 1 })
  })
  afterAll(() => {
    server.close()
    // `close` only refuses new connections; those kept alive would hold the server open.
    server.closeAllConnections()
  })

  /** The app's cookies; a test changes them as a login or logout would. */
  const cookies: Record<string, string | null> = { did: 'phone-1', userId: null }
  const events: { name: string; values: object }[] = []
  // Each call is like a new start of the app on the same phone: a new manager, but the same files
  // and cookies.
  const startApp = () => {
    const manager = new HttpManager()
    manager.init({
      logger: {
        quickAddCustomStatEvent: (_, name, values) => events.push({ name, values }),
      },
      // Hands out the shared object itself, so a test can change a cookie after the app has
      // started.
      cookieCallback: () => cookies,
      // Keeps the last two labels of the host: `api.plumo.example` gives `.plumo.example`.
      cookieDomainCallback: ({ customHost }) =>
        `.${new URL(customHost ?? 'https://api.plumo.example').hostname.split('.').slice(-2).join('.')}`,
      hostCallback: ({ customHost }) => customHost ?? 'https://api.plumo.example',
      headers: { dock_appversion: 'plumo_1.0.0' },
      interceptors: [
        {
          async onRequest({ query }) {
            // Adds to the address before the call is sent, so the server sees the stamp in `path`.
            query.set('stamp', '1')
            return undefined
          },
        },
      ],
    })
    return manager
  }
  return {
    dataFolder,
    origin,
    calls,
    cookies,
    events,
    startApp,
    /** Sets the server's answer to the next calls. */
    answerWith: (answer: Answer) => {
      // Holds for every call from now on, until it is replaced or the test ends.
      answers.next = answer
    },
    setConnection: hostService(networkSwitchChannel).setConnection,
  }
}
