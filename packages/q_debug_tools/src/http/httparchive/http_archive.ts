/** One captured request with its reply. */

import type { Capture } from '#packages/q_debug_tools/contract.ts'
import { debugPrint } from '#packages/q_debug_tools/src/logwatcher/debug_print.ts'

/** What browsers see of it, with the bodies as they came. They are kept for text and JSON only. */
export interface HttpArchive extends Omit<Capture, 'requestBody' | 'responseBody'> {
  readonly requestBody: Uint8Array | null
  readonly responseBody: Uint8Array | null
}

/** The form in which browsers get it. */
export const archiveJson = (archive: HttpArchive): Capture => ({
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
