import { serveBridge } from '#platform/bridge.ts'
import type { HostLink } from '#platform/host_link.ts'
import { screenChannel } from '#platform/screen.ts'
import { SerialQueue } from '#platform/serial_queue.ts'

/** Keeps the screen on. The browser releases the lock whenever the page is hidden. */
export function serveScreenWakeLock(link: HostLink): void {
  let isWanted = false
  let held: WakeLockSentinel | null = null
  const adjustments = new SerialQueue()

  /** One after the other, so that no lock is lost without being released. */
  const adjust = () =>
    adjustments.run(async () => {
      if (!isWanted) await held?.release()
      else if (!document.hidden && (!held || held.released)) {
        held = await navigator.wakeLock.request('screen')
      }
    })

  document.addEventListener('visibilitychange', () => {
    adjust().catch((error) => console.warn('The screen may go dark', error))
  })
  serveBridge(screenChannel, link, {
    keepOn({ on }) {
      isWanted = on
      return adjust()
    },
  })
}
