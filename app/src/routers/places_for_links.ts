/**
 * Handles links to pages whose data does not fit into a link: they open the tab where the user
 * finds such data.
 */

import { showInspirationTab } from '#app/blocs/inspiration_tab.ts'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { AppTab } from '#app/events/app_tab.ts'
import { eventBus } from '#app/events/event_bus_hub.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export function showCreation(): void {
  eventBus.fire(AppTab.CreationPage)
  tellWhereCovered('创作')
}

export function showCases(): void {
  showInspirationTab('cases')
  tellWhereCovered('灵感')
}

export function showHotVideos(): void {
  showInspirationTab('hotVideos')
  tellWhereCovered('灵感')
}

export function showLogin(): void {
  unawaited(appNavigator.pushNamed('plumo://dock/login'), 'opening the login page')
}

/** A link closes no page, since the user may have work there: a message names the tab instead. */
function tellWhereCovered(tab: string): void {
  if (appNavigator.top?.name !== '/') showQToast(`请返回“${tab}”继续`)
}
