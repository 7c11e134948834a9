/** Lets the phone be felt. */

import { MethodChannel } from '#platform/method_channel.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export type FeedbackType =
  'impact' | 'error' | 'success' | 'warning' | 'selection' | 'heavy' | 'medium' | 'light'

const channel = new MethodChannel('plumo_vibrate')

export const canVibrate = () => channel.invokeMethod<boolean>('canVibrate')

export const feedback = (type: FeedbackType) => unawaited(channel.invokeMethod(type), 'vibrating')
