/** Which tab of the inspiration page is shown; the page may still have to be loaded. */

import { AppTab } from '#app/events/app_tab.ts'
import { eventBus } from '#app/events/event_bus_hub.ts'
import { Notifier } from '#toolkit/notifier.ts'

/** In the order of the page. */
const tabs = ['ads', 'cases', 'college', 'hotVideos'] as const

export const inspirationTab = new Notifier(0)

/** Leads there from anywhere. */
export function showInspirationTab(tab: (typeof tabs)[number]): void {
  inspirationTab.value = tabs.indexOf(tab)
  eventBus.fire(AppTab.AfflatusPage)
}
