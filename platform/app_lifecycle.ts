/** The life of the app on the phone: shown, hidden, the back key, and leaving it. */

import { Subject } from 'rxjs'
import { serveHostCalls } from '#platform/bridge.ts'
import { methodContract } from '#platform/channel_contract.ts'
import { hostService, serviceContract } from '#platform/host_service.ts'

/** On its way out of sight the app is first "inactive", then "paused". */
export type AppState = 'resumed' | 'inactive' | 'paused'

export interface AppLifecycleService {
  /** Closes the app; the host shows what was there before it. */
  leave(): Promise<void>
}

export const appLifecycleChannel = serviceContract<AppLifecycleService>('plumo.host/app_life')

export interface AppLifecycleEvents {
  state(state: AppState): void
  /** The phone's back key. */
  back(): void
}

export const appLifecycleEventsChannel = methodContract<object, AppLifecycleEvents>(
  'plumo.host/app_life/calls',
)

const service = hostService(appLifecycleChannel)
const states = new Subject<AppState>()
let backHandler: () => void = () => {}

export const appStates = states.asObservable()
export const leaveApp = () => service.leave()

/** The one place that answers the phone's back key. */
export function onBackKey(handler: () => void): void {
  backHandler = handler
}

serveHostCalls(appLifecycleEventsChannel, {
  state: (state) => states.next(state),
  back: () => backHandler(),
})
