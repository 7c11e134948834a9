/** Finds the addresses of the parts of a recorded lesson. */

import type { LiveDetailModel } from '#app/model/live_detail_model.ts'
import { LiveController } from '#app/pages/live/live_controller.ts'
import { logTag, recordInvalidResponse } from '#app/pages/live/live_log.ts'
import * as QLog from '#app/utils/q_log.ts'
import type { LivePlaybackInfo } from '#packages/tovi_live/index.ts'
import type { PlaybackManifest } from '#platform/live_room.ts'
import type { ServerId } from '#toolkit/json_reader.ts'

type Parts = NonNullable<NonNullable<LiveDetailModel['lessonContent']>['contentList']>

/** Leaves out parts that cannot be played. Rejects if none is left because requests have failed. */
export async function loadPlayback(
  parts: Parts,
  lessonId: ServerId | undefined,
): Promise<readonly LivePlaybackInfo[]> {
  // Parts are handled one after another, so the result keeps their order. It can be shorter than
  // the input, so an index here need not match one in parts.
  const found: LivePlaybackInfo[] = []
  let failure: unknown
  for (const { liveId, backAddress } of parts) {
    // An address that came with the lesson wins and costs no request. It is not put through
    // namesAddresses, which expects JSON.
    if (backAddress) {
      QLog.d(`use backAddress directly, liveId: ${liveId}, url: ${backAddress}`, logTag)
      found.push({ adaptiveManifest: backAddress })
    } else if (liveId) {
      QLog.d(`fetch playback liveId: ${liveId}...`, logTag)
      const record = (reason: string) => {
        const message = `fetch playback liveId: ${liveId} failed, ${reason}`
        recordInvalidResponse('Invalid live info', message, liveId)
      }
      try {
        const info = await LiveController.instance.fetchPlaybackInfo(liveId)
        // An answer without addresses is recorded but does not count as a failed request.
        if (namesAddresses(info)) found.push(info)
        else record(`result invalid: ${JSON.stringify(info)}`)
      } catch (error) {
        record(String(error))
        // The first failure is kept; later ones are only recorded.
        failure ??= error
      }
    } else {
      const message = `fetch playback failed, liveId: ${liveId} invalid, lessionId: ${lessonId}`
      recordInvalidResponse('Invalid liveId', message)
    }
  }
  // With three parts, one found and two failed requests give a list of one. None found after a
  // failed request rejects, while none found with only unusable answers gives an empty list.
  if (found.length === 0 && failure) throw failure
  return found
}

/**
 * Only the first adaptation set is looked at, and it needs at least one representation. Text that
 * is not JSON, or JSON without an adaptationSet, throws and so counts as false.
 */
function namesAddresses({ adaptiveManifest }: LivePlaybackInfo): boolean {
  try {
    const manifest: PlaybackManifest = JSON.parse(adaptiveManifest ?? '')
    return (manifest.adaptationSet[0]?.representation.length ?? 0) > 0
  } catch {
    return false
  }
}
