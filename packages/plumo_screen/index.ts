/** Keeps the screen awake while a video plays. */

import { MethodChannel } from '#platform/method_channel.ts'
import { unawaited } from '#toolkit/unawaited.ts'

const channel = new MethodChannel('plumo_screen')

export const keepOn = (on: boolean) =>
  unawaited(channel.invokeMethod('keepOn', { on }), 'keeping the screen on')
