/** Where the parts of a recorded lesson can be played. */

import type { LiveDetailModel } from '#app/model/live_detail_model.ts'
import { LiveController } from '#app/pages/live/live_controller.ts'
import { logTag, recordInvalidResponse } from '#app/pages/live/live_log.ts'
import * as QLog from '#app/utils/q_log.ts'
import type { LivePlaybackInfo } from '#packages/tovi_live/index.ts'
import type { PlaybackManifest } from '#platform/live_room.ts'

type Parts = NonNullable<NonNullable<LiveDetailModel['lessonContent']>['contentList']>

/** Leaves out the parts that cannot be played. Fails where the host does not answer for one. */
export async function loadPlayback(
  parts: Parts,
  lessonId: number | undefined,
): Promise<readonly LivePlaybackInfo[]> {
  const found: LivePlaybackInfo[] = []
  for (const { liveId, backAddress } of parts) {
    if (backAddress) {
      QLog.d(`use backAddress directly, liveId: ${liveId}, url: ${backAddress}`, logTag)
      found.push({ adaptiveManifest: backAddress })
    } else if (liveId) {
      QLog.d(`fetch playback liveId: ${liveId}...`, logTag)
      const info = await LiveController.instance.fetchPlaybackInfo(liveId)
      if (namesAddresses(info)) found.push(info)
      else {
        const answer = JSON.stringify(info)
        const message = `fetch playback liveId: ${liveId} failed, result invalid: ${answer}`
        recordInvalidResponse('Invalid live info', message, liveId)
      }
    } else {
      const message = `fetch playback failed, liveId: ${liveId} invalid, lessionId: ${lessonId}`
      recordInvalidResponse('Invalid liveId', message)
    }
  }
  return found
}

function namesAddresses({ adaptiveManifest }: LivePlaybackInfo): boolean {
  try {
    const manifest: PlaybackManifest = JSON.parse(adaptiveManifest ?? '')
    return (manifest.adaptationSet[0]?.representation.length ?? 0) > 0
  } catch {
    return false
  }
}
