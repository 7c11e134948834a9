/** The network of the phone, which the control strip beside it switches off and on. */

import { distinctUntilChanged, fromEvent, skip, takeUntil } from 'rxjs'
import type { DeviceContext } from '#host/device/device_context.ts'
import {
  type Connection,
  connectivityChangesChannel,
  connectivityChannel,
} from '#platform/connectivity.ts'
import { EventSource } from '#platform/event_channel.ts'
import type { HostLink } from '#platform/host_link.ts'
import { serveHostService, serviceContract } from '#platform/host_service.ts'

/** The network switch of the stand-in's own page. The app never calls it. */
export interface NetworkSwitchService {
  setConnection(connection: Connection): Promise<void>
}

export const networkSwitchChannel = serviceContract<NetworkSwitchService>('plumo.stand_in/network')

export function serveConnectivity({ connection, pageGone }: DeviceContext, link: HostLink): void {
  serveHostService(connectivityChannel, link, { current: async () => connection.value })
  serveHostService(networkSwitchChannel, link, {
    setConnection: async (next) => connection.next(next),
  })
  const changes = new EventSource<Connection>(connectivityChangesChannel, link)
  connection
    .pipe(distinctUntilChanged(), skip(1), takeUntil(fromEvent(pageGone, 'abort')))
    .subscribe((next) => changes.send(next))
}
