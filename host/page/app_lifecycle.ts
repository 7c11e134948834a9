/**
 * The life cycle of the app: in the foreground, in the background or closed, and the events that
 * tell it.
 */

import {
  type AppState,
  appLifecycleChannel,
  appLifecycleEventsChannel,
} from '#platform/app_lifecycle.ts'
import { reportsToApp } from '#platform/bridge.ts'
import type { HostLink } from '#platform/host_link.ts'
import { serveHostService } from '#platform/host_service.ts'
import { Notifier } from '#toolkit/notifier.ts'

/**
 * "settings": in the background, behind the phone's settings for it; "left": closed by its user;
 * "lost": the device process has ended; "failed": it did not start.
 */
export type Presence = 'shown' | 'hidden' | 'settings' | 'left' | 'lost' | 'failed'

const spareEntry = 'phone'

export interface AppLifecycle {
  readonly presence: Notifier<Presence>
  pressBack(): void
  /** Gives the back key to a view that lies over the app, until the returned function is called. */
  takeBack(close: () => void): () => void
  /** Leads the user to the phone's settings for the app. */
  openSettings(): void
}

export function serveAppLifecycle(link: HostLink): AppLifecycle {
  const presence = new Notifier<Presence>('shown')
  const leave = async () => {
    presence.value = 'left'
  }
  serveHostService(appLifecycleChannel, link, { leave })

  const app = reportsToApp(appLifecycleEventsChannel, link)

  const isSeen = () => presence.value === 'shown' && !document.hidden
  let wasSeen = isSeen()
  const reportState = () => {
    if (isSeen() === wasSeen) return
    wasSeen = !wasSeen
    const states: AppState[] = wasSeen ? ['resumed'] : ['inactive', 'paused']
    for (const state of states) app.state(state)
  }
  presence.listen(reportState)
  document.addEventListener('visibilitychange', reportState)

  const overApp = new Set<() => void>()
  const pressBack = () => {
    if (presence.value !== 'shown') return
    const close = [...overApp].at(-1)
    if (close) close()
    else app.back()
  }

  // The browser's back button is the phone's back key while the app runs: an extra history entry
  // keeps it from leaving the page.
  const keepSpareEntry = () => {
    if (history.state !== spareEntry) history.pushState(spareEntry, '')
  }
  keepSpareEntry()
  presence.listen((current) => {
    if (current === 'shown') keepSpareEntry()
  })
  window.addEventListener('popstate', () => {
    if (!['shown', 'hidden', 'settings'].includes(presence.value)) return
    keepSpareEntry()
    pressBack()
  })
  return {
    presence,
    pressBack,
    takeBack(close) {
      overApp.add(close)
      return () => overApp.delete(close)
    },
    // As on every phone, the app is in the background meanwhile, and is told when the user is back.
    openSettings() {
      presence.value = 'settings'
    },
  }
}
