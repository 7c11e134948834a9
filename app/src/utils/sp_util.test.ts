/*
 * Runs the settings store against a started test device. The first test goes from the unopened
 * store to one that has been loaded, written and restarted, and the second continues with the
 * values loaded there, so their order matters.
 */
import { expect, test } from 'vitest'
import * as SpUtil from '#app/utils/sp_util.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { preferences } from '#platform/preferences.ts'

const device = startDevice()

test('a setting can be read at once after writing it, and is stored on the phone', async () => {
  await SpUtil.putBool('sp_choose_scale', true)
  // The write was dropped, because the settings were not open yet.
  expect(SpUtil.getBool('sp_choose_scale')).toBe(false)
  expect(SpUtil.getStringList('k_s_h')).toEqual([])

  await preferences.write('k_s_h', ['汽车'])
  await SpUtil.open()
  const history = SpUtil.getStringList('k_s_h')
  history.unshift('游戏')
  expect(SpUtil.getStringList('k_s_h')).toEqual(['汽车'])

  const writing = [
    SpUtil.putStringList('k_s_h', history),
    SpUtil.putBool('sp_choose_scale', false),
    SpUtil.putBool('sp_choose_scale', true),
  ]
  // Changed after the put, which has taken its own copy.
  history.unshift('not put')
  // Both writes are still pending, and the later one already wins.
  expect(SpUtil.getBool('sp_choose_scale')).toBe(true)
  expect(SpUtil.getStringList('k_s_h')).toEqual(['游戏', '汽车'])
  await Promise.all(writing)
  await device.restart()
  expect(await preferences.readAll()).toEqual({ sp_choose_scale: true, k_s_h: ['游戏', '汽车'] })
})

test('sees settings that debug tools have written since the start', async () => {
  const writing = preferences.write('sp_choose_scale', false)
  // The first test left true here, so the change must have arrived before the write was awaited.
  expect(SpUtil.getBool('sp_choose_scale')).toBe(false)
  await writing
  await preferences.write('sp_choose_scale', null)
  expect(SpUtil.getBool('sp_choose_scale')).toBe(false)
})
