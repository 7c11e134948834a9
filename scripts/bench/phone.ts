/** A fresh phone for one measurement, within this process. */

import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { createDevice } from '#host/device/device.ts'
import { type DeviceSettings, readSettings } from '#host/device/settings.ts'
import { connectHost, type HostLink, linkPair } from '#platform/host_link.ts'

/** The app is joined to the phone by the link that `run` is given. */
export async function onPhone<Result>(
  run: (link: HostLink) => Promise<Result>,
  settings: Partial<DeviceSettings> = {},
): Promise<Result> {
  const dataFolder = await mkdtemp(join(tmpdir(), 'plumo-bench-'))
  const device = createDevice({ ...readSettings({}), ...settings, dataFolder })
  const [app, host] = linkPair()
  device.connect(host)
  connectHost(app)
  try {
    return await run(app)
  } finally {
    device.close()
    await rm(dataFolder, { recursive: true, force: true })
  }
}
