import { serveBridge } from '#platform/bridge.ts'
import type { HostLink } from '#platform/host_link.ts'
import { vibrationChannel } from '#platform/vibration.ts'

/** Vibrates what the page is shown on, if it can. Takes milliseconds of vibration and pause, in turns. */
const vibrate = (pattern: VibratePattern) => () => void navigator.vibrate?.(pattern)

export function serveVibration(link: HostLink): void {
  serveBridge(vibrationChannel, link, {
    canVibrate: () => 'vibrate' in navigator,
    selection: vibrate(5),
    light: vibrate(10),
    impact: vibrate(15),
    medium: vibrate(20),
    heavy: vibrate(30),
    success: vibrate([10, 60, 15]),
    warning: vibrate([20, 80, 20]),
    error: vibrate([30, 60, 30, 60, 30]),
  })
}
