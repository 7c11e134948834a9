/*
 * Follows the device id through two starts of the app that share one secure storage.
 */
import { expect, test } from 'vitest'
import { startDevice } from '#host/testing/start_device.ts'
import { deviceInfo } from '#platform/device_info.ts'
import { secureStorage } from '#platform/secure_storage.ts'

startDevice()

/** A module of its own for each start of the app. */
function startApp(count: number): Promise<typeof import('#app/utils/deviceid_manager.ts')> {
  // The query makes each specifier a different module, so `deviceId` begins as null again while
  // the storage keeps its content.
  const module = `#app/utils/deviceid_manager.ts?start=${count}`
  return import(module)
}

test('the id of the first start stays, even if the phone would give another', async () => {
  const first = await startApp(1)
  expect(first.deviceId).toBeNull()
  await first.initDeviceId()
  expect(first.deviceId).toBe(deviceInfo().installationId)
  expect(await secureStorage.read('DeviceIdManagerDeviceIdKey')).toBe(first.deviceId)

  await secureStorage.write('DeviceIdManagerDeviceIdKey', 'older phone')
  // This call returns early because an id is already set; only the second start reads "older
  // phone".
  await first.initDeviceId()
  expect(first.deviceId).toBe(deviceInfo().installationId)
  const second = await startApp(2)
  await second.initDeviceId()
  expect(second.deviceId).toBe('older phone')
})
