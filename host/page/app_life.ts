/**
 * Whether the app is in the foreground, in the background or closed, and the events that tell it.
 */

import {
  BehaviorSubject,
  combineLatest,
  distinctUntilChanged,
  fromEvent,
  map,
  skip,
  startWith,
} from 'rxjs'
import { type AppState, appLifeCallsChannel, appLifeChannel } from '#platform/app_life.ts'
import { reportsToApp } from '#platform/bridge.ts'
import type { HostLink } from '#platform/host_link.ts'
import { serveHostService } from '#platform/host_service.ts'

/** "left": closed by its user; "lost": the device process has ended; "failed": it did not start. */
export type Presence = 'shown' | 'hidden' | 'left' | 'lost' | 'failed'

const spareEntry = 'phone'

export interface AppLife {
  readonly presence: BehaviorSubject<Presence>
  pressBack(): void
}

export function serveAppLife(link: HostLink): AppLife {
  const presence = new BehaviorSubject<Presence>('shown')
  const leave = async () => presence.next('left')
  serveHostService(appLifeChannel, link, { leave })

  const app = reportsToApp(appLifeCallsChannel, link)

  const pageIsVisible = fromEvent(document, 'visibilitychange').pipe(
    startWith(null),
    map(() => !document.hidden),
  )
  combineLatest([presence, pageIsVisible])
    .pipe(
      map(([current, visible]) => current === 'shown' && visible),
      distinctUntilChanged(),
      skip(1),
    )
    .subscribe((seen) => {
      const states: AppState[] = seen ? ['resumed'] : ['inactive', 'paused']
      for (const state of states) app.state(state)
    })

  const pressBack = () => {
    if (presence.value === 'shown') app.back()
  }

  // The browser's back button is the phone's back key while the app runs: an extra history entry
  // keeps it from leaving the page.
  const keepSpareEntry = () => {
    if (history.state !== spareEntry) history.pushState(spareEntry, '')
  }
  presence.subscribe((current) => {
    if (current === 'shown') keepSpareEntry()
  })
  window.addEventListener('popstate', () => {
    if (presence.value !== 'shown' && presence.value !== 'hidden') return
    keepSpareEntry()
    pressBack()
  })
  return { presence, pressBack }
}
