/** A captured request with its reply. */

import type { Capture } from '#packages/q_debug_tools/contract.ts'
import { debugPrint } from '#packages/q_debug_tools/src/logwatcher/debug_print.ts'

/** The capture with its original bodies, which are only kept for text and JSON. */
export interface HttpArchive extends Omit<Capture, 'requestBody' | 'responseBody'> {
  readonly requestBody: Uint8Array | null
  readonly responseBody: Uint8Array | null
}

/** Converts a capture for the browser. */
export const archiveJson = (archive: HttpArchive): Capture => ({
  ...archive,
  requestBody: decodeBody(archive.requestBody),
  responseBody: decodeBody(archive.responseBody),
})

const utf8 = new TextDecoder('utf-8', { fatal: true })

/** The text that the app received, which a rule may have replaced. */
export const deliveredText = ({ hookConfig, status, responseBody }: HttpArchive): string | null =>
  hookConfig?.modifyResponse && status === 'Complete'
    ? (hookConfig.modifyResponseBody ?? '')
    : decodeBody(responseBody)

/** Null if there is no body, or it is not UTF-8. */
export function decodeBody(bytes: Uint8Array | null): string | null {
  try {
    return bytes && utf8.decode(bytes)
  } catch (error) {
    debugPrint(`Encode body failed. ${error}`)
    return null
  }
}
