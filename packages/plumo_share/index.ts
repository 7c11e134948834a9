/** Offers a video to the other apps of the phone. */

import { bridgeToHost } from '#platform/bridge.ts'
import { shareChannel } from '#platform/share.ts'

export const { shareVideo } = bridgeToHost(shareChannel)
