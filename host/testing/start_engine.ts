/**
 * The media engine and the real device for tests in the browser, connected to the platform modules.
 */

import { beforeAll } from 'vitest'
import { serveEngine } from '#host/engine/serve_engine.ts'
import { phoneLink } from '#host/page/phone_link.ts'
import { loadDeviceInfo } from '#platform/device_info.ts'
import { connectHost, linkPair } from '#platform/host_link.ts'
import { socketLink } from '#platform/socket_link.ts'

/** Call it once at the top of a test file. All files of one run share the phone and its files. */
export function startEngine(): void {
  beforeAll(async () => {
    const [app, page] = linkPair()
    serveEngine(page)
    connectHost(phoneLink(app, socketLink()))
    await loadDeviceInfo()
  })
}
