/** The phone's own way to the network, for requests that a page could not send. */

import { filter } from 'rxjs'
import type { DeviceContext } from '#host/device/device_context.ts'
import { exchangeHttp } from '#host/device/http_client.ts'
import { EventSource } from '#platform/event_channel.ts'
import type { HostLink } from '#platform/host_link.ts'
import { serveHostService } from '#platform/host_service.ts'
import {
  HttpFailure,
  type HttpProgress,
  type HttpRequest,
  type HttpService,
  httpChannel,
  httpProgressChannel,
} from '#platform/http.ts'
import { PlatformException } from '#platform/standard_codec.ts'

/** Milliseconds between two reports on one request; the last one always comes. */
const reportInterval = 100

export function serveHttp(context: DeviceContext, link: HostLink): void {
  const running = new Map<string, AbortController>()
  const progress = new EventSource<HttpProgress>(httpProgressChannel, link)

  async function send(id: string, request: HttpRequest) {
    const abort = new AbortController()
    running.set(id, abort)
    const offline = context.connection
      .pipe(filter((connection) => connection === 'none' && !staysOnPhone(request.url)))
      .subscribe(() => abort.abort(new HttpFailure('socket', 'the phone has no network')))
    let lastReport = 0
    try {
      return await exchangeHttp(request, context, abort, (direction, done, total) => {
        const now = performance.now()
        if (done !== total && now - lastReport < reportInterval) return
        lastReport = now
        progress.send({ id, direction, done, total })
      })
    } catch (error) {
      const { kind, message } = error as HttpFailure
      throw new PlatformException(kind, message)
    } finally {
      offline.unsubscribe()
      running.delete(id)
    }
  }

  context.pageGone.addEventListener('abort', () => {
    for (const abort of running.values())
      abort.abort(new HttpFailure('cancelled', 'the page has gone'))
  })

  serveHostService<HttpService>(
    httpChannel,
    link,
    {
      send,
      async cancel(id) {
        running.get(id)?.abort(new HttpFailure('cancelled', 'cancelled by the app'))
      },
    },
    ['send', 'cancel'],
  )
}

/** The phone reaches the servers of its own apps without a network too. */
function staysOnPhone(url: string): boolean {
  return URL.canParse(url) && ['localhost', '127.0.0.1', '[::1]'].includes(new URL(url).hostname)
}
