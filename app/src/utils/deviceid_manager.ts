/**
 * The device id by which the servers know this phone. It is kept even if the phone gives another.
 */

import { deviceInfo } from '#platform/device_info.ts'
import { secureStorage } from '#platform/secure_storage.ts'

const key = 'DeviceIdManagerDeviceIdKey'

/** Null until `initDeviceId` has found it. */
export let deviceId: string | null = null

export async function initDeviceId(): Promise<void> {
  if (deviceId) return
  const stored = await secureStorage.read(key)
  deviceId = stored ?? (deviceInfo().installationId || null)
  if (!stored && deviceId) await secureStorage.write(key, deviceId)
}
