/** The phone's upload module: brings files to the places that the server has granted. */

import { eventContract, methodContract } from '#platform/channel_contract.ts'

export type UploadEntry = readonly [
  path: string,
  token: string | undefined,
  /** Addresses of the same server; the next one is tried when one fails. */
  endpoints: readonly string[] | undefined,
  /** 0 photo, 1 video. */
  type: number,
]

export interface UploadMethods {
  /**
   * Starts a run; it ends the one before. Each file is sent by PUT to `<endpoint>/<token>`, as the
   * body and without special headers. Any status from 200 to 299 means success.
   */
  uploadByConfig(files: readonly UploadEntry[]): void
  cancel(): void
}

export const uploadChannel = methodContract<UploadMethods>('com.brindle.middleware/vela/pellam')

/** An event's name and its values; the first one is the file's place in the list. */
export type UploadEvent =
  /** From 0 to 1. */
  | readonly ['onProgress', key: number, progress: number]
  /** The end of a file, good ("Success") or bad. */
  | readonly ['onCompleteSuccess', key: number, status: string, errorCode: number, message: string]

export const uploadEvents = eventContract<UploadEvent>('com.brindle.middleware/vela/pellam.event')
