/** Errors with the reason that the app can tell its user. */

import { UnsupportedInputFormatError } from 'mediabunny'
import { mediaFailureOf } from '#platform/media_failure.ts'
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

export function engineFailureOf(error: unknown): MediaFailure {
  if (error instanceof MediaError) return error.failure
  if (error instanceof UnsupportedInputFormatError) return MediaFailure.UNSUPPORTED
  return error instanceof PlatformException ? mediaFailureOf(error.code) : MediaFailure.UNKNOWN
}

/** For what fails while a file is read. `usual` is the reason where nothing else is known. */
export function readingError(error: unknown, usual = MediaFailure.DAMAGED): MediaError {
  if (error instanceof MediaError) return error
  const message = error instanceof Error ? error.message : String(error)
  // A codec that WAV files rarely hold has no error class of its own.
  const known = message.startsWith('Unsupported ')
    ? MediaFailure.UNSUPPORTED
    : engineFailureOf(error)
  return new MediaError(known || usual, message, error)
}
