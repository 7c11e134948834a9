/** HTTP requests that a page could not send itself, because of CORS or forbidden headers. */

import type { DeviceContext } from '#host/device/device_context.ts'
import { exchangeHttp } from '#host/device/http_client.ts'
import { EventSource } from '#platform/event_channel.ts'
import type { HostLink } from '#platform/host_link.ts'
import { serveHostService } from '#platform/host_service.ts'
import {
  type HttpFailure,
  type HttpFailureDetails,
  type HttpProgress,
  httpChannel,
  httpProgressChannel,
} from '#platform/http.ts'
import { PlatformException } from '#platform/standard_codec.ts'

/**
 * Each running request has its own `AbortController` under the id that the app gave it, through
 * which `cancel` and the loss of the page reach the exchange.
 */
export function serveHttp(context: DeviceContext, link: HostLink): void {
  const running = new Map<string, AbortController>()
  const reports = new EventSource<HttpProgress>(httpProgressChannel, link)

  context.pageGone.addEventListener('abort', () => {
    for (const request of running.values()) request.abort()
  })

  serveHostService(httpChannel, link, {
    async send(id, request) {
      const abort = new AbortController()
      running.set(id, abort)
      try {
        return await exchangeHttp(request, context, abort.signal, (progress) =>
          reports.send({ id, ...progress }),
        )
      } catch (error) {
        // The kind becomes the code of the exception, and `hasLeft` travels in its details, so
        // that the app can rebuild the failure.
        const { kind, message, hasLeft } = error as HttpFailure
        throw new PlatformException(kind, message, { hasLeft } satisfies HttpFailureDetails)
      } finally {
        // The entry goes on success and failure alike, so the map holds running requests only.
        running.delete(id)
      }
    },
    async cancel(id) {
      // A cancel that comes after the end finds no entry and does nothing.
      running.get(id)?.abort()
    },
  })
}
