/** Single frames of videos on the phone. */

import { MethodChannel } from '#platform/method_channel.ts'
import { Float64 } from '#platform/standard_codec.ts'

const channel = new MethodChannel('plumo_video_thumbnail_plugin')

/** To be called before the first frame; `dispose` lets the host forget its open videos. */
export const init = () => channel.invokeMethod<null>('init')
export const dispose = () => channel.invokeMethod<null>('dispose')

/** An encoded picture of the frame, in whole pixels; null where the host has none. */
export function getThumbnail(
  path: string,
  milliseconds: number,
  width: number,
  height: number,
): Promise<Uint8Array | null> {
  return channel.invokeMethod('getThumbnail', {
    path,
    time: new Float64(milliseconds),
    width,
    height,
  })
}
