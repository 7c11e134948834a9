/** Single frames of videos on the phone. */

import { bridgeToHost } from '#platform/bridge.ts'
import { Float64 } from '#platform/standard_codec.ts'
import { videoThumbnailChannel } from '#platform/video_thumbnails.ts'

const host = bridgeToHost(videoThumbnailChannel)

/** To be called before the first frame; `dispose` lets the host forget its open videos. */
export const { init, dispose } = host

/** An encoded picture of the frame, in whole pixels; null where the host has none. */
export const getThumbnail = (path: string, milliseconds: number, width: number, height: number) =>
  host.getThumbnail({ path, time: new Float64(milliseconds), width, height })
