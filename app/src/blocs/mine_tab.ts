import { AppTab } from '#app/events/app_tab.ts'
import { eventBus } from '#app/events/event_bus_hub.ts'
import { SetMinePageSelectedTabEvent } from '#app/events/set_mine_page_selected_tab_event.ts'

/** The lists in their order on the page. */
const lists = ['edited', 'fromTemplates', 'oneClick', 'drafts'] as const

/** Opens one of the lists of the user's videos from anywhere in the app, and reloads it. */
export function showMineList(list: (typeof lists)[number]): void {
  eventBus.fire(AppTab.MinePage)
  eventBus.fire(new SetMinePageSelectedTabEvent(lists.indexOf(list)))
}
