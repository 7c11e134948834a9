/** The selected tab of the inspiration page, which may not be loaded yet. */

import { Subject } from 'rxjs'
import { AppTab } from '#app/events/app_tab.ts'
import { eventBus } from '#app/events/event_bus_hub.ts'
import { Notifier } from '#toolkit/notifier.ts'

/** The tabs in their order on the page. */
const tabs = ['ads', 'cases', 'college', 'hotVideos'] as const

export const inspirationTab = new Notifier(0)
/** The page is opened from elsewhere in the app with the tab that was selected before. */
export const inspirationTabReopened = new Subject<void>()

/** Opens a tab of the inspiration page from anywhere in the app. */
export function showInspirationTab(tab: (typeof tabs)[number]): void {
  const index = tabs.indexOf(tab)
  if (index === inspirationTab.value) inspirationTabReopened.next()
  else inspirationTab.value = index
  eventBus.fire(AppTab.AfflatusPage)
}
