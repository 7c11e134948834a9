/** Tells why media could not be read or made, from the codes that a host reports. */

import { MediaFailure } from '#proto/gen/media_failure_pb.js'

const { NO_ROOM, NO_GRAPHICS } = MediaFailure

/** The code of a job that was stopped on purpose, by the app or by the host. */
export const stoppedCode = 100002

/** The failures of the phone's files, databases and downloads, by their codes. */
const storageFailures: ReadonlyMap<unknown, MediaFailure> = new Map([
  ['ENOENT', MediaFailure.GONE],
  ['ENOSPC', NO_ROOM],
  ['EDQUOT', NO_ROOM],
  ['SQLITE_FULL', NO_ROOM],
  ['noRoom', NO_ROOM],
])

/** `code` comes with an exception or a report. A host may know more of them than the app. */
export function mediaFailureOf(code: string | number | undefined): MediaFailure {
  const failure = Number(code)
  if (failure in MediaFailure) return failure
  return storageFailures.get(code) ?? MediaFailure.UNKNOWN
}

/** Whether the phone lacks something, and the files are not to blame. */
export const isPhonesFault = (failure: MediaFailure): boolean =>
  failure === NO_ROOM || failure === NO_GRAPHICS

/**
 * Why the host could not do what it was asked, as far as its error tells. A missing file may be
 * anything, so only errors about media say that one is gone.
 */
export function failureOf(error: unknown): MediaFailure {
  const { failure, code, kind } = Object(error) as Readonly<Record<string, unknown>>
  if (typeof failure === 'number') return mediaFailureOf(failure)
  // The browser's own errors have codes, too: numbers.
  const reason = mediaFailureOf(typeof code === 'string' ? code : String(kind))
  return isPhonesFault(reason) ? reason : MediaFailure.UNKNOWN
}
