/** Offers a video to the other apps of the phone. */

import { MethodChannel } from '#platform/method_channel.ts'

const channel = new MethodChannel('plumo_share')

/** Takes the path of a file on Android, the id of an album item on an iPhone. */
export const shareVideo = (video: string) => channel.invokeMethod<null>('shareVideo', video)
