/** Vibration feedback. */

import { bridgeToHost } from '#platform/bridge.ts'
import { type FeedbackType, vibrationChannel } from '#platform/vibration.ts'
import { unawaited } from '#toolkit/unawaited.ts'

const host = bridgeToHost(vibrationChannel)

export const { canVibrate } = host

export const feedback = (type: FeedbackType) => unawaited(host[type](), 'vibrating')
