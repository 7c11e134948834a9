import type { HostLink } from '#platform/host_link.ts'
import { serveHostService } from '#platform/host_service.ts'
import { orientationChannel } from '#platform/screen.ts'

/** Some browsers lack `lock`, and so do the types. */
interface LockableOrientation {
  lock?(orientation: 'portrait-primary'): Promise<void>
}

/**
 * On a desk the phone's frame turns when the app asks for it. On a phone the browser turns the page,
 * unless it runs in full screen: only then can it be locked.
 */
export function serveOrientation(link: HostLink): void {
  serveHostService(orientationChannel, link, {
    async keepUpright() {
      if (matchMedia('(pointer: fine)').matches) return
      const orientation: LockableOrientation = screen.orientation
      if (!orientation.lock) throw new Error('this browser turns the app with the phone')
      await orientation.lock('portrait-primary')
    },
    async showLandscape(isShown) {
      document.getElementById('phone')?.toggleAttribute('data-landscape', isShown)
    },
  })
}
