/**
 * The user's answer to the privacy notice. Until it is yes, no request leaves the phone, and the
 * records of the app's use wait there.
 */

import * as QLog from '#app/utils/q_log.ts'
import { deleteHeldRecords, holdRecords, releaseRecords } from '#packages/halcyon/index.ts'
import { secureStorage } from '#platform/secure_storage.ts'
import { unawaited } from '#toolkit/unawaited.ts'
import { withTimeout } from '#toolkit/with_timeout.ts'

/** The stored answer: any text under this key means that the user has agreed. */
const agreeKey = 'PrivacyDialogManagerAgreeKey'

/**
 * Milliseconds in which the phone must read the stored answer; after that the user is asked again.
 */
const answerTimeout = 5_000

let given = Promise.resolve()
let allow = () => {}

/** Resolves when the user has agreed. */
export const consentGiven = (): Promise<void> => given

/** Called once, before any request. Resolves with whether the user must still be asked. */
export async function waitForConsent(): Promise<boolean> {
  holdRecords()
  given = new Promise((resolve) => {
    allow = () => {
      releaseRecords()
      resolve()
    }
  })
  try {
    if ((await withTimeout(secureStorage.read(agreeKey), answerTimeout)) === null) return true
  } catch (error) {
    QLog.e(`the phone does not tell whether the user has agreed: ${error}`)
    return true
  }
  allow()
  return false
}

export function giveConsent(): void {
  allow()
  unawaited(secureStorage.write(agreeKey, 'AGREE'), 'storing the consent')
}

/** Deletes the records so far. The user can still come back and agree. */
export function refuseConsent(): void {
  deleteHeldRecords()
}
