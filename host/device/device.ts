/** The stand-in phone without its screen: all its services, for every page that connects. */

import { BehaviorSubject } from 'rxjs'
import { serveConnectivity } from '#host/device/connectivity.ts'
import { closeDatabases, serveDatabases } from '#host/device/database.ts'
import type { DeviceService } from '#host/device/device_context.ts'
import { serveDeviceInfo } from '#host/device/device_info.ts'
import { serveFiles } from '#host/device/files.ts'
import { serveHolds } from '#host/device/holds.ts'
import { serveHttp } from '#host/device/http.ts'
import { serveNativeServices } from '#host/device/native/native_services.ts'
import { servePreferences } from '#host/device/preferences.ts'
import { servePrivateSettings } from '#host/device/private_settings.ts'
import { createRoots, type Roots } from '#host/device/roots.ts'
import { serveSecureStorage } from '#host/device/secure_storage.ts'
import type { DeviceSettings } from '#host/device/settings.ts'
import { serveSockets } from '#host/device/sockets.ts'
import { serveWebPages } from '#host/device/web_pages/web_pages.ts'
import type { Connection } from '#platform/connectivity.ts'
import type { HostLink } from '#platform/host_link.ts'
import { Locks } from '#platform/locks.ts'

const services: readonly DeviceService[] = [
  serveFiles,
  serveHolds,
  serveDatabases,
  servePreferences,
  serveSecureStorage,
  serveDeviceInfo,
  servePrivateSettings,
  serveConnectivity,
  serveHttp,
  serveSockets,
  serveNativeServices,
  serveWebPages,
]

export interface ConnectOptions {
  /** The address below which the page finds the files of the app. */
  readonly filesUrl?: string
  /** Aborted by the caller when the page has disconnected for good. */
  readonly pageGone?: AbortSignal
}

export interface Device {
  readonly roots: Roots
  /** The ports at which the phone answers. Its server adds its own. */
  readonly ownPorts: Set<number>
  /** Serves a page; several may come one after the other, or at once. */
  connect(link: HostLink, options?: ConnectOptions): void
  close(): void
}

export function createDevice(settings: DeviceSettings): Device {
  const closing = new AbortController()
  const roots = createRoots(settings.dataFolder)
  const shared = {
    settings,
    roots,
    connection: new BehaviorSubject<Connection>('wifi'),
    ownPorts: new Set<number>(),
    locks: new Locks(),
    deviceClosed: closing.signal,
  }
  let pages = 0
  return {
    roots,
    ownPorts: shared.ownPorts,
    connect(link, { filesUrl = '', pageGone } = {}) {
      // Temporary files end with the app, as on a phone that ends it: half of an import may fill
      // gigabytes. Those of another page may be in use.
      if (pages === 0) roots.emptyTemporary()
      pages++
      pageGone?.addEventListener('abort', () => pages--)
      const signals = pageGone ? [pageGone, closing.signal] : [closing.signal]
      const context = { ...shared, filesUrl, pageGone: AbortSignal.any(signals) }
      for (const serve of services) serve(context, link)
    },
    close() {
      closing.abort()
      closeDatabases(roots)
    },
  }
}
