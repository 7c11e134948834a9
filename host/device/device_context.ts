/**
 * The context that each service of the device gets, so that services do not depend on one another.
 */

import type { BehaviorSubject } from 'rxjs'
import type { Roots } from '#host/device/roots.ts'
import type { DeviceSettings } from '#host/device/settings.ts'
import type { Connection } from '#platform/connectivity.ts'
import type { HostLink } from '#platform/host_link.ts'
import type { Locks } from '#platform/locks.ts'

export interface DeviceContext {
  readonly settings: DeviceSettings
  readonly roots: Roots
  /** The network that the phone is in. */
  readonly connection: BehaviorSubject<Connection>
  /** Ports of this machine at which the phone itself answers. No page of the web may use them. */
  readonly ownPorts: Set<number>
  /** The locks of all pages: two browsers share nothing but the device. */
  readonly locks: Locks
  /** The address below which the page finds the files of the app. */
  readonly filesUrl: string
  /**
   * Aborts when the page has disconnected for good, and with it all that runs for this page alone.
   */
  readonly pageGone: AbortSignal
  /** Aborts when the device is closed. */
  readonly deviceClosed: AbortSignal
}

/** Serves one page that has connected to the device. */
export type DeviceService = (context: DeviceContext, link: HostLink) => void
