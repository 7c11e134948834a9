/** Offers a video to the other apps of the phone. */

import { methodContract } from '#platform/channel_contract.ts'

export interface ShareMethods {
  /** Takes the path of a file on Android, the id of an album item on an iPhone. */
  shareVideo(video: string): void
}

export const shareChannel = methodContract<ShareMethods>('plumo_share')
