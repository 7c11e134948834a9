import type { HostLink } from '#platform/host_link.ts'
import { MethodChannel, MissingPluginException } from '#platform/method_channel.ts'

export const vibrationChannel = 'plumo_vibrate'

/** Milliseconds of shaking and pause, in turns. */
const patterns = new Map<string, number | number[]>([
  ['selection', 5],
  ['light', 10],
  ['impact', 15],
  ['medium', 20],
  ['heavy', 30],
  ['success', [10, 60, 15]],
  ['warning', [20, 80, 20]],
  ['error', [30, 60, 30, 60, 30]],
])

/** Shakes what the page is shown on, if it can be shaken. */
export function serveVibration(link: HostLink): void {
  new MethodChannel(vibrationChannel, link).setMethodCallHandler(({ method }) => {
    if (method === 'canVibrate') return 'vibrate' in navigator
    const pattern = patterns.get(method)
    if (pattern === undefined) throw new MissingPluginException(method)
    navigator.vibrate?.(pattern)
    return null
  })
}
