/** The selected tab of the inspiration page, which may not be loaded yet. */

import { Subject } from 'rxjs'
import { AppTab } from '#app/events/app_tab.ts'
import { eventBus } from '#app/events/event_bus_hub.ts'
import { Notifier } from '#toolkit/notifier.ts'

/** The tabs in their order on the page. */
const tabs = ['ads', 'cases', 'college', 'hotVideos'] as const

export const inspirationTab = new Notifier(0)
/** The user comes from another page to the tab that was selected before. */
export const inspirationTabReopened = new Subject<void>()

type InspirationTab = (typeof tabs)[number]

/** Selects a tab of the inspiration page for a user who comes from another page. */
export function selectInspirationTab(tab: InspirationTab): void {
  const index = tabs.indexOf(tab)
  if (index === inspirationTab.value) inspirationTabReopened.next()
  else inspirationTab.value = index
}

/** Opens a tab of the inspiration page from anywhere in the app. */
export function showInspirationTab(tab: InspirationTab): void {
  selectInspirationTab(tab)
  eventBus.fire(AppTab.AfflatusPage)
}
