/** The life of the app on the phone: shown, hidden, the back key, and leaving it. */

import { Subject } from 'rxjs'
import { hostService } from '#platform/host_service.ts'
import { MethodChannel, MissingPluginException } from '#platform/method_channel.ts'

/** On its way out of sight the app is first "inactive", then "paused". */
export type AppState = 'resumed' | 'inactive' | 'paused'

export interface AppLifeService {
  /** Closes the app; the host shows what was there before it. */
  leave(): Promise<void>
}

export const appLifeChannel = 'plumo.host/app_life'
/** The host's calls to the app: "state" with an `AppState`, "back" without arguments. */
export const appLifeCallsChannel = 'plumo.host/app_life/calls'

const service = hostService<AppLifeService>(appLifeChannel)
const states = new Subject<AppState>()
let backHandler: () => void = () => {}

export const appStates = states.asObservable()
export const leaveApp = () => service.leave()

/** The one place that answers the phone's back key. */
export function onBackKey(handler: () => void): void {
  backHandler = handler
}

new MethodChannel(appLifeCallsChannel).setMethodCallHandler((call) => {
  if (call.method === 'state') states.next(call.arguments as AppState)
  else if (call.method === 'back') backHandler()
  else throw new MissingPluginException(call.method)
})
