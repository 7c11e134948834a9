/** Errors with the reason that the app can tell its user. */

import { UnsupportedInputFormatError } from 'mediabunny'
import { PlatformException } from '#platform/standard_codec.ts'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'

export class MediaError extends Error {
  override readonly name = 'MediaError'

  constructor(
    readonly failure: MediaFailure,
    message: string,
    cause?: unknown,
  ) {
    super(message, { cause })
  }
}

/** The failures of the phone's files, by their system codes. */
const fileFailures: Readonly<Record<string, MediaFailure>> = {
  ENOENT: MediaFailure.GONE,
  ENOSPC: MediaFailure.NO_ROOM,
  EDQUOT: MediaFailure.NO_ROOM,
}

export function failureOf(error: unknown): MediaFailure {
  if (error instanceof MediaError) return error.failure
  if (error instanceof UnsupportedInputFormatError) return MediaFailure.UNSUPPORTED
  if (error instanceof PlatformException) return fileFailures[error.code] ?? MediaFailure.UNKNOWN
  return MediaFailure.UNKNOWN
}

/** For what fails while a file is read. `usual` is the reason where nothing else is known. */
export function readingError(error: unknown, usual = MediaFailure.DAMAGED): MediaError {
  if (error instanceof MediaError) return error
  const message = error instanceof Error ? error.message : String(error)
  return new MediaError(failureOf(error) || usual, message, error)
}
