/** The real device for tests in Node, connected to the platform modules within the same process. */

import { randomUUID } from 'node:crypto'
import { rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll } from 'vitest'
import { createDevice, type Device } from '#host/device/device.ts'
import { type DeviceSettings, readSettings } from '#host/device/settings.ts'
import { loadDeviceInfo } from '#platform/device_info.ts'
import { connectHost, type HostLink, LinkBrokenError, linkPair } from '#platform/host_link.ts'

export interface StartedDevice {
  readonly dataFolder: string
  /** Switches the phone off and on again, with the same data and, where given, other settings. */
  restart(changes?: Partial<DeviceSettings>): Promise<void>
  /** Connects another page, as of a second browser. */
  connect(pageGone: AbortSignal): HostLink
}

/**
 * Call it once at the top of a test file: its tests find a fresh phone with an empty data folder,
 * and nothing of it is left behind.
 */
export function startDevice(settings: Partial<DeviceSettings> = {}): StartedDevice {
  // As below the home folder of a user with such a name.
  const dataFolder = join(tmpdir(), `plumo-device 林晓晴 ${randomUUID()}`)
  let device: Device | null = null

  const start = async (changes?: Partial<DeviceSettings>) => {
    device?.close()
    device = createDevice({ ...readSettings({}), ...settings, ...changes, dataFolder })
    const [app, host] = linkPair()
    device.connect(host)
    connectHost(app)
    await loadDeviceInfo()
  }
  beforeAll(() => start())
  afterAll(async () => {
    device?.close()
    // Work that the tests left running must not write into a folder that is being deleted.
    connectHost({
      send: () => Promise.reject(new LinkBrokenError('the test is over')),
      setHandler() {},
    })
    await rm(dataFolder, { recursive: true, force: true, maxRetries: 3 })
  })

  const connect = (pageGone: AbortSignal) => {
    const [app, host] = linkPair()
    device?.connect(host, { pageGone })
    return app
  }
  return { dataFolder, restart: start, connect }
}
