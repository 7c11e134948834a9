import { serveBridge } from '#host/serve_bridge.ts'
import type { HostLink } from '#platform/host_link.ts'

export const vibrationChannel = 'plumo_vibrate'

/** Milliseconds of shaking and pause, in turns. */
const patterns = {
  selection: 5,
  light: 10,
  impact: 15,
  medium: 20,
  heavy: 30,
  success: [10, 60, 15],
  warning: [20, 80, 20],
  error: [30, 60, 30, 60, 30],
}

/** Shakes what the page is shown on, if it can be shaken. */
export function serveVibration(link: HostLink): void {
  const shakes = Object.entries(patterns).map(([name, pattern]) => [
    name,
    () => void navigator.vibrate?.(pattern),
  ])
  serveBridge(vibrationChannel, link, {
    canVibrate: () => 'vibrate' in navigator,
    ...Object.fromEntries(shakes),
  })
}
