/**
 * The device's end of the link: one WebSocket for each page. A page whose socket breaks can
 * reconnect for a while and keeps its state on the device.
 */

import type { IncomingMessage } from 'node:http'
import type { Duplex } from 'node:stream'
import { type WebSocket, WebSocketServer } from 'ws'
import { isOwnHost, isOwnOrigin, type PageGuard, type ReadHeader } from '#host/device/page_guard.ts'
import { refuseSocket } from '#host/device/refuse_socket.ts'
import { FramedLink } from '#platform/framed_link.ts'
import type { HostLink } from '#platform/host_link.ts'

interface Page {
  readonly link: FramedLink
  readonly gone: AbortController
  socket: WebSocket | null
  /** Forgets the page while it has no socket. */
  expiry?: NodeJS.Timeout
}

export interface LinkServer {
  /** Handles the HTTP upgrade of a WebSocket handshake. */
  upgrade(request: IncomingMessage, socket: Duplex, head: Buffer): void
  close(): void
}

/** How long a page can reconnect, in milliseconds. */
const reconnectTimeout = 30_000
const largestFrame = 1024 ** 3

/** With these codes a browser closes the sockets of a page that is unloaded. */
const leavingCodes = [1000, 1001]

export function createLinkServer(
  guard: PageGuard,
  connect: (link: HostLink, pageGone: AbortSignal) => void,
): LinkServer {
  const pages = new Map<string, Page>()
  const webSockets = new WebSocketServer({
    noServer: true,
    perMessageDeflate: false,
    maxPayload: largestFrame,
    // Each message is handled before the next one is received, as in a browser.
    allowSynchronousEvents: false,
  })

  function register(id: string): Page {
    const page: Page = { link: new FramedLink(), gone: new AbortController(), socket: null }
    pages.set(id, page)
    connect(page.link, page.gone.signal)
    return page
  }

  function forget(id: string, page: Page) {
    clearTimeout(page.expiry)
    pages.delete(id)
    page.socket?.terminate()
    page.socket = null
    page.link.disconnect()
    page.gone.abort()
  }

  function attach(id: string, page: Page, socket: WebSocket) {
    clearTimeout(page.expiry)
    page.socket?.terminate()
    page.link.disconnect()
    page.socket = socket
    socket.on('message', (data: Buffer, isBinary) => {
      try {
        if (!isBinary) throw new TypeError('the link carries no text')
        page.link.receive(data)
      } catch {
        socket.close(1007, 'This is no frame of the link.')
      }
    })
    socket.on('close', (code) => {
      if (page.socket !== socket) return
      page.socket = null
      page.link.disconnect()
      if (leavingCodes.includes(code)) forget(id, page)
      else page.expiry = setTimeout(() => forget(id, page), reconnectTimeout)
    })
    page.link.connect((frame) => socket.send(frame))
  }

  return {
    upgrade(request, socket, head) {
      const header: ReadHeader = (name) => request.headers[name]?.toString()
      if (!isOwnHost(header) || !isOwnOrigin(header)) {
        refuseSocket(socket, 'Only the page of this phone may join it.')
        return
      }
      const { searchParams } = new URL(request.url ?? '/', 'http://localhost')
      const id = searchParams.get('page')
      webSockets.handleUpgrade(request, socket, head, (webSocket) => {
        webSocket.on('error', () => {}) // "close" follows
        // Sent as a close code, since a page cannot read why a socket did not open.
        if (!guard.hasPageCookie(header)) {
          webSocket.close(4401, 'The token is not the one of this start.')
        } else if (!id || (!pages.has(id) && searchParams.has('returns'))) {
          webSocket.close(4410, 'The phone does not know this page.')
        } else attach(id, pages.get(id) ?? register(id), webSocket)
      })
    },
    close() {
      for (const [id, page] of pages) forget(id, page)
    },
  }
}
