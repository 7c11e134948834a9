/** Files that the phone itself sends and fetches for the app. */

import { filter, fromEvent, map, merge } from 'rxjs'
import type { DeviceContext } from '#host/device/device_context.ts'
import { exchangeHttp } from '#host/device/http_client.ts'
import { HttpFailure, type HttpRequest } from '#platform/http.ts'

/** Milliseconds between two reports; the last one always comes. */
const reportInterval = 100

/** Succeeds with a status from 200 to 299 only. Sizes are in bytes, an unknown one is -1. */
export async function transfer(
  request: HttpRequest,
  context: DeviceContext,
  signal: AbortSignal,
  onProgress: (done: number, total: number) => void,
): Promise<void> {
  signal.throwIfAborted()
  const abort = new AbortController()
  const ends = merge(
    fromEvent(signal, 'abort').pipe(map(() => new HttpFailure('cancelled', 'cancelled'))),
    context.connection.pipe(
      filter((connection) => connection === 'none'),
      map(() => new HttpFailure('socket', 'the phone has no network')),
    ),
  ).subscribe((failure) => abort.abort(failure))

  const direction = request.bodyFile ? 'send' : 'receive'
  let lastReport = 0
  try {
    const { status } = await exchangeHttp(
      { maxRedirects: 5, ...request },
      context,
      abort,
      (way, done, total) => {
        const now = performance.now()
        if (way !== direction || (done !== total && now - lastReport < reportInterval)) return
        lastReport = now
        onProgress(done, total)
      },
    )
    if (status < 200 || status > 299) throw new Error(`the server answers with ${status}`)
  } finally {
    ends.unsubscribe()
  }
}
