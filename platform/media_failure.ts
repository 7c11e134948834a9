/** Tells why media could not be read or made, from the codes that a host reports. */

import { MediaFailure } from '#proto/gen/media_failure_pb.js'

/** `code` comes with an exception or a report. A host may know more of them than the app. */
export function mediaFailureOf(code: string | number | undefined): MediaFailure {
  const failure = Number(code)
  return failure in MediaFailure ? failure : MediaFailure.UNKNOWN
}
