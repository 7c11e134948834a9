/** The requests of the app to its server, and the responses. */

import type { HttpFailureKind } from '#platform/http.ts'

export interface NetworkRequest {
  /** With or without a leading "/". */
  readonly path: string
  /** Scheme and host that take the place of the API's. */
  readonly customHost?: string
  readonly fields?: NetworkFields
  /** A reply is kept nowhere unless the request asks for it. */
  readonly cacheOptions?: NetworkCacheOptions
  /**
   * Whether it may reach the server twice. Where this is not said, a request that may have arrived
   * is not sent again.
   */
  readonly repeatable?: boolean
  /** Without a network a request waits for one, unless this says to fail at once. */
  readonly failsOffline?: boolean
}

export interface NetworkFields {
  /** The JSON object that is posted; an empty one when it is missing. */
  readonly body?: Readonly<Record<string, unknown>>
  /** Sent with this request only. Null keeps one of the app's own cookies from it. */
  readonly cookies?: Readonly<Record<string, string | null>> | undefined
}

export interface NetworkCacheOptions {
  /** The same request is answered from memory for half a minute. */
  readonly memoryEnable?: boolean
  /** A copy on the phone answers the request when the server does not. */
  readonly storageEnable?: boolean
  /**
   * A copy on the phone for `cacheResponseCallBack` alone: it never answers the request. Only
   * requests that name the same owner get it.
   */
  readonly keptFor?: string
}

/** "result" in the reply of a server that did what it was asked. */
export const successResult = 1

/** "result" in the reply to a request without a valid login. */
export const notLoggedInResult = 401

export class NetworkResponse<T = unknown> {
  /** The HTTP status; -1 when there was no reply, or one of 500 and above. */
  readonly code: number
  /** What the server says, or the failure as a text for the user. */
  readonly message: string
  /** The whole reply; empty when it was no JSON object, null after a failure. */
  readonly map: Readonly<Record<string, unknown>> | null
  /** The server's own verdict, 0 when it gave none; after a failure the HTTP status or -1. */
  readonly resultCode: number
  readonly isError: boolean
  /** "data" of the reply, or what was read from it; null when there is none. */
  readonly data: T
  /** For a copy of an earlier reply: the failure that it replaces. */
  readonly standsInFor: NetworkResponse | null
  /** Whether the server may have done what it was asked, and only its reply was lost. */
  readonly isReplyLost: boolean

  constructor({
    standsInFor = null,
    isReplyLost = false,
    ...fields
  }: Omit<NetworkResponse<T>, 'success' | 'standsInFor' | 'isReplyLost'> &
    Partial<Pick<NetworkResponse<T>, 'standsInFor' | 'isReplyLost'>>) {
    this.code = fields.code
    this.message = fields.message
    this.map = fields.map
    this.resultCode = fields.resultCode
    this.isError = fields.isError
    this.data = fields.data
    this.standsInFor = standsInFor
    this.isReplyLost = isReplyLost
  }

  get success(): boolean {
    return this.resultCode === successResult
  }
}

/** Its message is for the user. */
export class NetworkError extends Error {
  override readonly name: string = 'NetworkError'
  constructor(
    /** The HTTP status; -1 without a reply, null where it is not about one. */
    readonly code: number | null,
    message: string,
  ) {
    super(message)
  }
}

/** Told how a download goes. */
export interface DownloadCallBack {
  /** Bytes that the file may have; without it as many as any reply. */
  readonly largestFile?: number
  /** Not called while the server gives no length. */
  onDownloadProgressUpdate?(url: string, percent: number): void
  onDownloadSuccess?(savePath: string, url: string): void
  onDownloadFailure?(
    code: number,
    message: string,
    url: string,
    kind: HttpFailureKind | 'badStatus',
  ): void
}
