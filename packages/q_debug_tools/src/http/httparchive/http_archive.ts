/** One captured request with its reply. */

import type { HookConfig } from '#packages/q_debug_tools/src/http/httphook/hook_config.ts'
import type { ThrottleConfig } from '#packages/q_debug_tools/src/http/httphook/throttle_config.ts'
import { debugPrint } from '#packages/q_debug_tools/src/logwatcher/debug_print.ts'

export interface ConnectInfo {
  readonly remotePort: number
  readonly localPort: number
  readonly remoteAddress: string
}

export type HeaderLists = Readonly<Record<string, readonly string[]>>

/** What is not known yet is null. Bodies and their lengths are those before any rule. */
export interface HttpArchive {
  readonly uuid: string
  /**
   * "Waiting" from the reply's headers until its body has been delivered. A request that has failed
   * stays at what it had reached, with the time of its end.
   */
  readonly status: 'Connecting' | 'Waiting' | 'Complete'
  readonly method: string
  /** As the app has asked for it, wherever a rule has led the request. */
  readonly url: string
  /** Milliseconds since 1970. */
  readonly start: number
  readonly end: number | null
  readonly statusCode: number | null
  readonly responseLength: number | null
  readonly requestHeaders: HeaderLists | null
  /** Bodies are kept for text and JSON only. */
  readonly requestBody: Uint8Array | null
  readonly responseHeaders: HeaderLists | null
  readonly responseBody: Uint8Array | null
  readonly hookConfig: HookConfig | null
  readonly throttleConfig: ThrottleConfig | null
  readonly requestConnectInfo: ConnectInfo | null
  readonly responseConnectInfo: ConnectInfo | null
  /** Why there was no reply, for testers. */
  readonly failure: string | null
}

/** The form in which browsers get it. */
export const archiveJson = (archive: HttpArchive) => ({
  ...archive,
  requestBody: decodeBody(archive.requestBody),
  responseBody: decodeBody(archive.responseBody),
})

const utf8 = new TextDecoder('utf-8', { fatal: true })

/** The text that the app got: a rule may have put it in the place of what had come. */
export const deliveredText = ({ hookConfig, status, responseBody }: HttpArchive): string | null =>
  hookConfig?.modifyResponse && status === 'Complete'
    ? (hookConfig.modifyResponseBody ?? '')
    : decodeBody(responseBody)

/** Null where there is no body, or none in UTF-8. */
export function decodeBody(bytes: Uint8Array | null): string | null {
  try {
    return bytes && utf8.decode(bytes)
  } catch (error) {
    debugPrint(`Encode body failed. ${error}`)
    return null
  }
}
