/*
 * Checks which mixes of platform, channel, package name and version count as a test build. The
 * channel stays in a module variable, so each row restarts the phone and calls init again before
 * asking.
 */
import { expect, test } from 'vitest'
import * as Utils from '#app/utils/common_utils/ui_utils.ts'
import { startDevice } from '#host/testing/start_device.ts'

const device = startDevice()
const inShops = { platform: 'android', channel: 'release', packageName: 'com.plumo.dock' } as const

// The channel "test" counts in lower case too, but only on Android.
test.each([
  [false, { ...inShops, appVersion: '1.0.0' }],
  [true, { ...inShops, appVersion: '1.0.0-debug' }],
  [true, { ...inShops, appVersion: '1.0.0', packageName: 'com.plumo.dock.beta' }],
  [false, { ...inShops, appVersion: '1.0.0', channel: 'test', platform: 'ios' }],
  [true, { ...inShops, appVersion: '1.0.0', channel: 'test' }],
] as const)('is a test build: %s for %o', async (expected, phone) => {
  await device.restart(phone)
  await Utils.init()
  expect(Utils.isDebugPackage()).toBe(expected)
})
