import { AppTab } from '#app/events/app_tab.ts'
import { eventBus } from '#app/events/event_bus_hub.ts'
import { SetMinePageSelectedTabEvent } from '#app/events/set_mine_page_selected_tab_event.ts'

/** In the order of the page. */
const lists = ['edited', 'fromTemplates', 'oneClick', 'drafts'] as const

/** Leads from anywhere to one of the lists of the user's videos, which loads anew. */
export function showMineList(list: (typeof lists)[number]): void {
  eventBus.fire(AppTab.MinePage)
  eventBus.fire(new SetMinePageSelectedTabEvent(lists.indexOf(list)))
}
