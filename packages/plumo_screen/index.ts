/** Keeps the screen awake while a video plays. */

import { bridgeToHost } from '#platform/bridge.ts'
import { screenChannel } from '#platform/screen.ts'
import { unawaited } from '#toolkit/unawaited.ts'

const host = bridgeToHost(screenChannel)

export const keepOn = (on: boolean) => unawaited(host.keepOn({ on }), 'keeping the screen on')
