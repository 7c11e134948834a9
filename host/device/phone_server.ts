/** The phone as a browser finds it: one address with the page, the files of the app and the link. */

import { once } from 'node:events'
import type { Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { createAdaptorServer, type HttpBindings } from '@hono/node-server'
import { Hono } from 'hono'
import { createDevice } from '#host/device/device.ts'
import { answerWithFile } from '#host/device/file_server.ts'
import { createLinkServer } from '#host/device/link_server.ts'
import { createPageGuard, isOwnHost, isOwnOrigin } from '#host/device/page_guard.ts'
import type { PageContext, PageSource } from '#host/device/page_source.ts'
import { refuseSocket } from '#host/device/refuse_socket.ts'
import type { DeviceSettings } from '#host/device/settings.ts'
import { PlatformException } from '#platform/standard_codec.ts'

export interface PhoneServer {
  readonly url: string
  close(): void
}

const filesUrl = '/files'

/**
 * Resolves once the phone listens, so `url` has the real port even where `port` is 0. `sourceFor`
 * gets the server before it listens, because a source with hot reload attaches its own WebSocket
 * to it.
 */
export async function startPhone(
  settings: DeviceSettings,
  port: number,
  sourceFor: (server: Server) => PageSource | Promise<PageSource>,
): Promise<PhoneServer> {
  const device = createDevice(settings)
  const guard = createPageGuard()
  const links = createLinkServer(guard, (link, pageGone) =>
    device.connect(link, { filesUrl, pageGone }),
  )

  const app = new Hono<{ Bindings: HttpBindings }>()
  const server = createAdaptorServer({ fetch: app.fetch }) as Server
  const page = await sourceFor(server)

  // Stands before the routes, as Hono runs handlers in the order of their registration: files and
  // page both pass this check. Upgrades do not come through here, so the link server gets `guard`
  // itself.
  app.use(async (context, next) => {
    if (isOwnHost(headersOf(context))) return next()
    return context.text('This phone answers at "localhost" only.', 421)
  })
  app.get(`${filesUrl}/*`, async (context) => {
    const header = headersOf(context)
    if (!isOwnOrigin(header) || !guard.hasPageCookie(header)) {
      return context.text('Only the page of this phone may read its files.', 403)
    }
    // "/files/documents/a%20b" becomes "/documents/a%20b" and is decoded before `resolve` checks
    // it, so an encoded "../" is seen as well.
    const path = new URL(context.req.url).pathname.slice(filesUrl.length)
    const response = await answerWithFile(
      context.req.raw,
      device.roots.resolve(decodeURIComponent(path)),
    )
    // Opened as a document, a file must not run scripts with this origin.
    response.headers.set('Content-Security-Policy', 'sandbox')
    response.headers.set('Cross-Origin-Resource-Policy', 'same-origin')
    return response
  })
  app.get('*', (context) => {
    // Headers go straight onto Node's response, because the development source writes its reply
    // there and returns only a marker for it.
    const { outgoing } = context.env
    // Against clickjacking.
    outgoing.setHeader('Content-Security-Policy', "frame-ancestors 'none'")
    if (context.req.path === '/') {
      outgoing.setHeader('Set-Cookie', guard.pageCookie(headersOf(context)))
    }
    return page(context)
  })
  app.onError((error, context) => {
    // Bad escapes such as "%zz" and paths that `resolve` refuses are the client's errors: they get
    // 400 and stay out of the log.
    const isBadAddress = error instanceof URIError || error instanceof PlatformException
    if (!isBadAddress) console.error(error)
    return context.text(error.message, isBadAddress ? 400 : 500)
  })

  server.on('upgrade', (request, socket, head) => {
    if (request.url?.startsWith('/link?')) links.upgrade(request, socket, head)
    // During development Vite handles its own WebSocket.
    else if (server.listenerCount('upgrade') === 1) refuseSocket(socket, 'There is no such socket.')
  })
  server.listen(port, 'localhost')
  await once(server, 'listening')
  const { port: ownPort } = server.address() as AddressInfo
  device.ownPorts.add(ownPort)

  return {
    url: `http://localhost:${ownPort}/`,
    // `server.close` takes no new connections but lets active ones go on; `closeAllConnections`
    // ends those, except for upgraded sockets, which are left to `links.close`.
    close() {
      links.close()
      device.close()
      server.close()
      server.closeAllConnections()
    },
  }
}

const headersOf = (context: PageContext) => (name: string) => context.req.header(name)
