/**
 * HTTP requests made by the phone, not by the page: any header can be set and read, cookies and
 * redirects are the caller's business, and a body can go from and to a file without passing here.
 */

import { filter } from 'rxjs'
import { eventContract } from '#platform/channel_contract.ts'
import { eventChannel } from '#platform/event_channel.ts'
import { hostService, serviceContract } from '#platform/host_service.ts'
import { PlatformException } from '#platform/standard_codec.ts'

export interface HttpRequest {
  readonly method: string
  readonly url: string
  readonly headers?: readonly (readonly [name: string, value: string])[]
  readonly body?: Uint8Array | null
  /** Sends this file as the body. */
  readonly bodyFile?: string | null
  /** Writes the body of a reply with a status of 200 to 299 here, whole or not at all. */
  readonly saveAs?: string | null
  /** The limit for the decoded file, in bytes; by default 64 MB, as for all replies. */
  readonly largestFile?: number
  /**
   * Time-outs in milliseconds: for connecting, for sending, and for each wait for more bytes. Where
   * one is missing or 0, a minute without any progress ends the request.
   */
  readonly connectTimeout?: number
  readonly sendTimeout?: number
  readonly receiveTimeout?: number
  /** How many redirects to follow; none when it is missing. The next one is the reply. */
  readonly maxRedirects?: number
  /** "host:port" of a proxy. */
  readonly proxy?: string | null
  /** A certificate (PEM) that is trusted beside the public ones on the way through the proxy. */
  readonly proxyCertificate?: string | null
}

export interface HttpReply {
  readonly status: number
  readonly statusText: string
  readonly headers: readonly (readonly [name: string, value: string])[]
  /**
   * Decoded by the host, if the server has compressed it. Empty when the body went to a file. One
   * that is too large to be kept here fails the request.
   */
  readonly body: Uint8Array
  /** Where the reply came from, after redirects. */
  readonly url: string
  readonly connection: {
    readonly remoteAddress: string
    readonly remotePort: number
    readonly localPort: number
  }
}

export interface HttpProgress {
  readonly id: string
  readonly direction: 'send' | 'receive'
  readonly done: number
  /** -1 when the length is not known. */
  readonly total: number
}

export interface HttpService {
  send(id: string, request: HttpRequest): Promise<HttpReply>
  /** Ends a running request with the failure "cancelled"; does nothing for one that has ended. */
  cancel(id: string): Promise<void>
}

/** How a request can fail; also the codes of the host's errors. */
export type HttpFailureKind =
  | 'connectTimeout'
  | 'sendTimeout'
  | 'receiveTimeout'
  | 'cancelled'
  /** The connection was refused, broke, or the host has no such name. */
  | 'socket'
  /** The phone's storage is full. */
  | 'noRoom'
  /** The file to send or to write could not be used, or the request makes no sense. */
  | 'other'

export class HttpFailure extends Error {
  override readonly name = 'HttpFailure'
  constructor(
    readonly kind: HttpFailureKind,
    message: string,
    /** Whether the server may have got the request; also where this is not known. */
    readonly hasLeft = true,
  ) {
    super(message)
  }
}

/** The details of the host's errors. */
export interface HttpFailureDetails {
  /** False as long as no header has been written to an open connection. */
  readonly hasLeft: boolean
}

export interface HttpCallOptions {
  readonly signal?: AbortSignal
  readonly onProgress?: (progress: HttpProgress) => void
}

export const httpChannel = serviceContract<HttpService>('plumo.host/http')
export const httpProgressChannel = eventContract<HttpProgress>('plumo.host/http/progress')

const service = hostService(httpChannel)
const progress = eventChannel(httpProgressChannel)
const failureKinds: readonly string[] = [
  'connectTimeout',
  'sendTimeout',
  'receiveTimeout',
  'cancelled',
  'socket',
  'noRoom',
] satisfies HttpFailureKind[]

/** Any reply of the server resolves, whatever its status; everything else is an `HttpFailure`. */
export type HttpClient = (request: HttpRequest, options?: HttpCallOptions) => Promise<HttpReply>

let client: HttpClient = sendThroughHost

export const sendHttp: HttpClient = (request, options) => client(request, options)

/**
 * Installs an interceptor: debug tools see and change all requests here. `wrap` is given the client
 * that it replaces.
 */
export function wrapHttpClient(wrap: (next: HttpClient) => HttpClient): void {
  client = wrap(client)
}

/** Bypasses the interceptors: for requests of the debug tools themselves. */
export async function sendThroughHost(
  request: HttpRequest,
  { signal, onProgress }: HttpCallOptions = {},
): Promise<HttpReply> {
  if (signal?.aborted) throw new HttpFailure('cancelled', 'cancelled before it was sent')
  const id = crypto.randomUUID()
  const cancel = () => {
    service.cancel(id).catch(() => {}) // without a connection to the host the request has ended too
  }
  const listening = onProgress
    ? progress.pipe(filter((event) => event.id === id)).subscribe({ next: onProgress, error() {} })
    : null
  signal?.addEventListener('abort', cancel, { once: true })
  try {
    return await service.send(id, request)
  } catch (error) {
    throw asHttpFailure(error)
  } finally {
    signal?.removeEventListener('abort', cancel)
    listening?.unsubscribe()
  }
}

function asHttpFailure(error: unknown): HttpFailure {
  if (error instanceof PlatformException) {
    const kind = failureKinds.includes(error.code) ? (error.code as HttpFailureKind) : 'other'
    const { hasLeft } = (error.details ?? {}) as Partial<HttpFailureDetails>
    return new HttpFailure(kind, error.message, hasLeft !== false)
  }
  return new HttpFailure('other', error instanceof Error ? error.message : String(error))
}
