/** Files that the phone itself sends and fetches for the app. */

import type { DeviceContext } from '#host/device/device_context.ts'
import { exchangeHttp } from '#host/device/http_client.ts'
import type { HttpRequest } from '#platform/http.ts'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'

class StatusError extends Error {
  override readonly name = 'StatusError'
  readonly failure

  constructor(status: number) {
    super(`the server answers with ${status}`)
    this.failure = status === 404 || status === 410 ? MediaFailure.GONE : MediaFailure.UNKNOWN
  }
}

/** Rejects if the status is not from 200 to 299. Sizes are in bytes, an unknown one is -1. */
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
