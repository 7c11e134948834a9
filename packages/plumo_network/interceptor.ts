/** Interceptors: the steps that every call takes on its way to the server and back. */

import type { NetworkRequest } from '#packages/plumo_network/http_model.ts'
import type { HttpFailureKind } from '#platform/http.ts'
import { mapOf } from '#toolkit/json_reader.ts'
import { parseJson } from '#toolkit/json_text.ts'

/** One request or download on its way. When it is sent again, it passes all steps again. */
export interface HttpCall {
  /** What the app asked for; null for a download. */
  readonly request: NetworkRequest | null
  readonly url: string
  /** Parameters that join those of the URL when the call leaves. */
  readonly query: Map<string, string>
  readonly headers: Headers
  /** The JSON text exactly as it is sent; null for a download, which is a GET. */
  readonly body: string | null
  /** The file that a download ends in. */
  readonly saveAs: string | null
  /** Bytes that the file may have; without it as many as any reply. */
  readonly largestFile?: number | undefined
  readonly onProgress?: (percent: number) => void
  readonly signal: AbortSignal
}

/** Steps run in the order of their list, on the way out as on the way back. */
export interface HttpInterceptor {
  /** May change the call. A reply given here answers it without later steps and the network. */
  onRequest?(call: HttpCall): Promise<NetworkReply | undefined>
  onReply?(reply: NetworkReply, call: HttpCall): Promise<void>
  /** A reply given here answers the failed call. An error thrown here takes the failure's place. */
  onFailure?(failure: NetworkFailure, call: HttpCall): Promise<NetworkReply | undefined>
}

export interface NetworkReply {
  /** The address of the reply, after redirects. */
  readonly url: string
  readonly status: number
  readonly statusText: string
  readonly headers: Headers
  readonly body: Uint8Array
  /** The JSON object in the body; empty when there is none. */
  readonly map: Readonly<Record<string, unknown>>
  readonly source: 'remote' | 'memory_cache' | 'db_cache'
  /** For a copy of an earlier reply: the failure that it replaces. */
  readonly standsInFor?: NetworkFailure
}

export class NetworkFailure extends Error {
  override readonly name = 'NetworkFailure'
  constructor(
    readonly kind: HttpFailureKind | 'badStatus',
    message: string,
    readonly reply: NetworkReply | null = null,
    /** Whether the server may have got the request. */
    readonly hasLeft = true,
  ) {
    super(message)
  }
}

export function mapIn(body: Uint8Array): NetworkReply['map'] {
  try {
    return mapOf(parseJson(new TextDecoder().decode(body)))
  } catch {
    return {}
  }
}

/**
 * Whether the reply comes from the product's API, and not from a gateway or another page in
 * between.
 */
export function isApiReply({ headers }: NetworkReply): boolean {
  return headers.get('content-type') === 'application/json; charset=utf-8'
}

/** The call's URL with all its parameters. */
export function fullUrl({ url, query }: HttpCall): URL {
  const full = new URL(url)
  const added = new URLSearchParams([...query]).toString()
  // Appended as text, since what is there already may be signed as it is written.
  if (added) full.search = full.search ? `${full.search}&${added}` : added
  return full
}
