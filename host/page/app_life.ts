/** Where the app is: on the phone's screen, behind it, or gone. The app hears of it. */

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

/** "left" by its user, "lost" with the device that it ran on, "failed" to start. */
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

  // The browser's back button is the phone's, as long as the app is there to answer it: one spare
  // entry in the history lies between the app and the page that was open before.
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
