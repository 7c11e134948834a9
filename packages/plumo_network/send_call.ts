/** Runs a call through its interceptors and over the phone's network. */

import {
  fullUrl,
  type HttpCall,
  type HttpInterceptor,
  mapIn,
  NetworkFailure,
  type NetworkReply,
} from '#packages/plumo_network/interceptor.ts'
import { HttpFailure, sendHttp } from '#platform/http.ts'

/**
 * Goes for sending and for receiving, each on its own, and not for downloads.
 */
const timeout = 15_000
/**
 * The time-out of a whole reply: one that trickles in never exceeds the other time-outs. A download
 * may take as long as it needs.
 */
const longestCall = 60_000

/** Whatever goes wrong is thrown as a `NetworkFailure`. */
export async function sendCall(
  call: HttpCall,
  steps: readonly HttpInterceptor[],
): Promise<NetworkReply> {
  try {
    refuseCancelled(call)
    // An interceptor's answer spares the network but still passes through every `onReply` below.
    const reply = (await answerWithoutNetwork(call, steps)) ?? (await exchange(call))
    // An interceptor that throws here turns the reply into a failure, which then goes to
    // `recover`.
    for (const step of steps) await step.onReply?.(reply, call)
    // The app may have cancelled while the interceptors were at work; it must not get a reply
    // after that.
    refuseCancelled(call)
    return reply
  } catch (error) {
    // A reply found here goes straight to the caller, past the `onReply` loop above. If there is
    // none, the failure is thrown on.
    return recover(asFailure(error), call, steps)
  }
}

async function answerWithoutNetwork(
  call: HttpCall,
  steps: readonly HttpInterceptor[],
): Promise<NetworkReply | undefined> {
  // The first answer wins, and later interceptors do not see the request, so their order matters.
  for (const step of steps) {
    const reply = await step.onRequest?.(call)
    if (reply) return reply
  }
  return undefined
}

async function recover(
  first: NetworkFailure,
  call: HttpCall,
  steps: readonly HttpInterceptor[],
): Promise<NetworkReply> {
  let failure = first
  for (const step of steps) {
    try {
      const reply = await step.onFailure?.(failure, call)
      if (reply) return reply
    } catch (error) {
      // The later interceptors get the newest failure. When a retry fails with a 500 after a lost
      // connection, they see the 500.
      failure = asFailure(error)
    }
  }
  throw failure
}

async function exchange(call: HttpCall): Promise<NetworkReply> {
  const { headers, body, saveAs, largestFile, onProgress } = call
  // Kept apart from the call's own signal, so that the `catch` below can tell running out of time
  // from being cancelled.
  const late = new AbortController()
  const limit = saveAs === null ? setTimeout(() => late.abort(), longestCall) : undefined
  const { connection: _, ...reply } = await sendHttp(
    {
      method: body === null ? 'GET' : 'POST',
      url: fullUrl(call).href,
      headers: [...headers],
      body: body === null ? null : new TextEncoder().encode(body),
      ...(saveAs === null
        ? { sendTimeout: timeout, receiveTimeout: timeout }
        : { saveAs, maxRedirects: 5, ...(largestFile && { largestFile }) }),
    },
    {
      signal: AbortSignal.any([call.signal, late.signal]),
      ...(onProgress && {
        // Without a known total there is no percentage to report. With one, 512 of 2,048 bytes
        // gives 25.
        onProgress: ({ done, total }) => total > 0 && onProgress((100 * done) / total),
      }),
    },
  )
    .catch((error) => {
      if (!late.signal.aborted) throw error
      throw new NetworkFailure('receiveTimeout', `no whole reply within ${longestCall} ms`)
    })
    .finally(() => clearTimeout(limit))
  const answered: NetworkReply = {
    ...reply,
    headers: headersOf(reply.headers),
    map: mapIn(reply.body),
    source: 'remote',
  }
  // The server's refusals are replies that the app reads; a refused download has no file.
  if (reply.status < (saveAs === null ? 500 : 300)) return answered
  // A 404 is thus a reply to a request but a failure for a download. The failure carries the reply
  // along.
  throw new NetworkFailure('badStatus', `the server answers ${reply.status}`, answered)
}

function headersOf(pairs: readonly (readonly [string, string])[]): Headers {
  const headers = new Headers()
  // `append` keeps every value of a name that comes more than once, where `set` would keep the
  // last.
  for (const [name, value] of pairs) headers.append(name, value)
  return headers
}

function refuseCancelled({ signal }: HttpCall): void {
  if (signal.aborted) throw new NetworkFailure('cancelled', 'cancelled by the app')
}

export function asFailure(error: unknown): NetworkFailure {
  if (error instanceof NetworkFailure) return error
  const message = error instanceof Error ? error.message : String(error)
  if (!(error instanceof HttpFailure)) return new NetworkFailure('other', message)
  // `hasLeft` must survive the change of type: by it the retries know whether the server may
  // already have acted.
  return new NetworkFailure(error.kind, message, null, error.hasLeft)
}
