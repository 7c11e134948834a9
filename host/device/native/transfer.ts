/** Files that the phone itself sends and fetches for the app. */

import type { DeviceContext } from '#host/device/device_context.ts'
import { exchangeHttp } from '#host/device/http_client.ts'
import type { HttpRequest } from '#platform/http.ts'

export class StatusError extends Error {
  override readonly name = 'StatusError'

  constructor(readonly status: number) {
    super(`the server answers with ${status}`)
  }
}

/** Succeeds with a status from 200 to 299 only; another is a `StatusError`. Sizes are in bytes, an unknown one is -1. */
export async function transfer(
  request: HttpRequest,
  context: DeviceContext,
  signal: AbortSignal,
  onProgress: (done: number, total: number) => void,
): Promise<void> {
  const ofTheFile = request.bodyFile ? 'send' : 'receive'
  const { status } = await exchangeHttp(
    { maxRedirects: 5, ...request },
    context,
    signal,
    ({ direction, done, total }) => {
      if (direction === ofTheFile) onProgress(done, total)
    },
  )
  if (status < 200 || status > 299) throw new StatusError(status)
}
