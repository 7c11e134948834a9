/**
 * The page of the stand-in phone: connects the app to its host and starts it on the phone's screen.
 */

import { main } from '#app/main.tsx'
import { albumFolderChannel } from '#host/device/native/album_contract.ts'
import { picturesChannel } from '#host/engine/media/pictures_contract.ts'
import { serveEngine } from '#host/engine/serve_engine.ts'
import { serveAlbum } from '#host/page/album.ts'
import { serveAppLifecycle } from '#host/page/app_lifecycle.ts'
import { serveClipboard } from '#host/page/clipboard.ts'
import { serveLaunchProbe } from '#host/page/launch_probe.ts'
import { serveOrientation } from '#host/page/orientation.ts'
import { servePermissions } from '#host/page/permissions.ts'
import { phoneLink } from '#host/page/phone_link.ts'
import { serveScreenPreview } from '#host/page/screen_preview/screen_preview.ts'
import { serveScreenWakeLock } from '#host/page/screen_wake_lock.ts'
import { slowLink } from '#host/page/slow_link.ts'
import { serveStatusBar } from '#host/page/status_bar_ground.ts'
import { serveVibration } from '#host/page/vibration.ts'
import { linkPair } from '#platform/host_link.ts'
import { hostService } from '#platform/host_service.ts'
import { socketLink } from '#platform/socket_link.ts'

/**
 * Within this module the name hides the browser's global `screen`.
 */
const screen = document.getElementById('app') as HTMLElement
/**
 * What is sent into one end comes out at the other: the app talks through `appEnd`, and the
 * services below answer on `page`. They are all set up before `start` is called, so the app finds
 * them there from its first message.
 */
const [appEnd, page] = linkPair()
const device = socketLink()
const appLifecycle = serveAppLifecycle(page)
/**
 * Calls the device directly, without the routing or the delay that the app's link gets.
 */
const album = hostService(albumFolderChannel, device)
servePermissions(page, album)
serveClipboard(page)
serveLaunchProbe(page)
serveScreenWakeLock(page)
serveOrientation(page)
serveScreenPreview(page, screen)
serveStatusBar(page)
serveVibration(page)
serveEngine(page)
// The pictures service is called from `appEnd`, so the call arrives at `page` like one from the
// app. `openSettings` can be passed on its own because it does not use `this`.
serveAlbum(page, album, hostService(picturesChannel, appEnd), appLifecycle.openSettings)
device.state.subscribe((state) => {
  // Replaces whatever presence there was, even "left", since the app cannot go on without the
  // device.
  if (state === 'ended') appLifecycle.presence.value = 'lost'
})

/** With "?delay=30" in the page's address, every message between app and phone takes 30 ms. */
const delay = Number(new URLSearchParams(location.search).get('delay'))

async function start() {
  try {
    const link = phoneLink(appEnd, device)
    // Without the parameter `delay` is 0, and with text that is no number it is NaN. Neither is
    // above 0, so both use the plain link.
    await main(delay > 0 ? slowLink(link, delay) : link, screen)
  } catch (error) {
    console.error(error)
    // The error ends here, so the surroundings below are still loaded after a failed start and
    // receive the presence "failed".
    appLifecycle.presence.value = 'failed'
  }
  // Loaded after the app, which starts sooner without it.
  const { showSurroundings } = await import('#host/page/surroundings.tsx')
  showSurroundings({ appLifecycle, album, page, device })
}

start().catch((error) => console.error(error))
