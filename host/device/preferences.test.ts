/*
 * Writes and reads preferences through the platform's client against a started device. The tests
 * share this device and its data folder, so values of one test are still there in the next. The
 * second test therefore looks at its own keys only.
 */
import { writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { startDevice } from '#host/testing/start_device.ts'
import { preferences } from '#platform/preferences.ts'

const device = startDevice()

test('the last of many writes counts, also after a restart', async () => {
  // The writes overlap but must count in the order of their calls: `count` ends as 2, and `gone`,
  // last set to null, is absent.
  await Promise.all([
    preferences.write('allowed', true),
    preferences.write('history', ['短视频', '']),
    preferences.write('count', 1),
    preferences.write('count', 2),
    preferences.write('__proto__', 'a name like any other'),
    preferences.write('gone', 'x'),
    preferences.write('gone', null),
  ])
  await device.restart()
  expect(Object.entries(await preferences.readAll())).toEqual([
    ['allowed', true],
    ['history', ['短视频', '']],
    ['count', 2],
    ['__proto__', 'a name like any other'],
  ])
})

test('a real number stays one, also where it is whole', async () => {
  await preferences.write('speed', 3, true)
  await preferences.write('count', 3)
  expect(await preferences.readAll()).toMatchObject({ speed: 3, count: 3 })
  expect(await preferences.realNumbers()).toEqual(['speed'])
})

test('a damaged file does not keep the app from starting', async () => {
  writeFileSync(join(device.dataFolder, 'preferences.json'), '{"allowed": tr')
  // There is no restart in between, so this relies on the file being read anew.
  expect(await preferences.readAll()).toEqual({})
  await preferences.write('allowed', false)
  expect(await preferences.readAll()).toEqual({ allowed: false })
})
