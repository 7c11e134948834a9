/** Whether the phone has a network, and which. */

import type { Observable } from 'rxjs'
import { eventChannel } from '#platform/event_channel.ts'
import { hostService } from '#platform/host_service.ts'

export type Connection = 'none' | 'wifi' | 'mobile'

export interface ConnectivityService {
  current(): Promise<Connection>
}

export const connectivityChannel = 'plumo.host/connectivity'
export const connectivityChangesChannel = 'plumo.host/connectivity/changes'

const service = hostService<ConnectivityService>(connectivityChannel)

export const currentConnection = () => service.current()

/** Every change; nothing when somebody begins to listen. */
export const connectionChanges: Observable<Connection> = eventChannel(connectivityChangesChannel)
