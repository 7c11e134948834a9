/** Single frames of films on the phone. */

import { methodContract } from '#platform/channel_contract.ts'
import type { Float64 } from '#platform/standard_codec.ts'

export interface VideoThumbnailMethods {
  /** To be called before the first frame. */
  init(): void
  /** Lets the phone close the films that it has opened. */
  dispose(): void
  /** An encoded picture, in whole pixels; null where there is none. */
  getThumbnail(request: {
    readonly path: string
    /** Milliseconds. */
    readonly time: Float64
    readonly width: number
    readonly height: number
  }): Uint8Array | null
}

export const videoThumbnailChannel = methodContract<VideoThumbnailMethods>(
  'plumo_video_thumbnail_plugin',
)
