/*
 * Checks that a stored choice of server fixes the device id only in builds for testers, running
 * the same start sequence on a simulated phone for each platform and channel.
 */
import { expect, test } from 'vitest'
import { settings } from '#app/config/settings.ts'
import * as DebuggerEntrance from '#app/debug/debugger_entrance.ts'
import * as Utils from '#app/utils/common_utils/ui_utils.ts'
import * as SpUtil from '#app/utils/sp_util.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { preferences } from '#platform/preferences.ts'

const device = startDevice()

// The release row has the same stored index and still expects no id. The "TEST" row shows that
// capitals in the channel make no difference.
test.each([
  ['android', 'release', undefined],
  ['android', 'test', settings.testServers.deviceId],
  ['ios', 'TEST', settings.testServers.deviceId],
] as const)('the choices of testers count in builds for tests only: %s, %s', async (...phone) => {
  const [platform, channel, deviceId] = phone
  await device.restart({ platform, channel })
  await Utils.init()
  // The index of a server that expects a certain device id.
  await preferences.write('KEY_SERVER_INDEX', 7)
  await SpUtil.open()
  await DebuggerEntrance.applyChoices()
  expect(DebuggerEntrance.fixedDeviceId()).toBe(deviceId)
})
