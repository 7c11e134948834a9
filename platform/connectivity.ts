/** Whether the phone has a network, and which. */

import { eventContract } from '#platform/channel_contract.ts'
import { eventChannel } from '#platform/event_channel.ts'
import { hostService, serviceContract } from '#platform/host_service.ts'

export type Connection = 'none' | 'wifi' | 'mobile'

export interface ConnectivityService {
  current(): Promise<Connection>
}

export const connectivityChannel = serviceContract<ConnectivityService>('plumo.host/connectivity')
export const connectivityChangesChannel = eventContract<Connection>(
  'plumo.host/connectivity/changes',
)

const service = hostService(connectivityChannel)

export const currentConnection = () => service.current()

/** Every change, without the current value first. */
export const connectionChanges = eventChannel(connectivityChangesChannel)
