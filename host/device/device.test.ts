/*
 * Checks a device through the channels that a page uses: what survives a restart, when temporary
 * files go, how malformed or unknown calls are answered, and how pages share one device. Most
 * tests use the device from `startDevice`, through the app's own `files` and `deviceInfo`. Two of
 * them create a further device over the same data folder and join pages to it by link pairs,
 * because only then can a test decide when each page comes and goes.
 */
import { stat } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { createDevice } from '#host/device/device.ts'
import { readSettings } from '#host/device/settings.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { databaseChannel } from '#platform/database.ts'
import { deviceInfo } from '#platform/device_info.ts'
import { files, filesChannel } from '#platform/files.ts'
import { hostLink, linkPair } from '#platform/host_link.ts'
import { hostService } from '#platform/host_service.ts'
import { preferencesChannel } from '#platform/preferences.ts'
import { decodeEnvelope, encodeMethodCall } from '#platform/standard_codec.ts'

const device = startDevice()

test('the phone is the same one after a restart', async () => {
  const before = deviceInfo()
  expect(before).toMatchObject({ platform: 'android', appVersion: '1.0.0' })
  // Eight random bytes written in hexadecimal give these 16 digits.
  expect(before.installationId).toMatch(/^[0-9a-f]{16}$/)
  await device.restart()
  expect(deviceInfo()).toEqual(before)
})

test('temporary files are deleted when the app starts, but not while it is open elsewhere', async () => {
  // A device of its own counts its pages from zero, so the first `open()` below empties the
  // temporary files and the later ones depend on who is still connected.
  const shared = createDevice(readSettings({ PLUMO_DATA: device.dataFolder }))
  const open = () => {
    const [app, host] = linkPair()
    const gone = new AbortController()
    shared.connect(host, { pageGone: gone.signal })
    // Aborting `pageGone` is what lowers the device's count of pages.
    return { files: hostService(filesChannel, app), close: () => gone.abort() }
  }
  const film = '/temporary/parts/film'
  const first = open()
  await first.files.write(film, Uint8Array.of(1))
  // The count is 1 here, so this connection deletes nothing. After `first.close()` it falls from 2
  // to 1, and the film must still be there.
  const second = open()
  first.close()
  expect(await second.files.info(film)).not.toBeNull()
  second.close()
  // Now the count is back at 0, so connecting empties the temporary files before `info` is asked.
  expect(await open().files.info(film)).toBeNull()
  shared.close()
})

test('a start deletes temporary files, and only the owner can read the others', async () => {
  await files.writeText('/temporary/exports/half.mp4', 'film')
  await files.writeText('/documents/draft.png', 'cover')
  await device.restart()
  expect(await files.list('/temporary')).toEqual([])
  expect(await files.exists('/documents/draft.png')).toBe(true)
  for (const folder of [device.dataFolder, join(device.dataFolder, 'files')]) {
    const { mode } = await stat(folder)
    // The mask drops the bits for the kind of file and leaves the permissions: 0o700 is everything
    // for the owner and nothing for others. Windows has no such permissions to compare.
    if (process.platform !== 'win32') expect(mode & 0o777).toBe(0o700)
  }
})

test('one setting makes it an iPhone', async () => {
  await device.restart({ platform: 'ios' })
  expect(deviceInfo()).toMatchObject({ platform: 'ios', maker: 'Apple' })
})

test.each([
  ['nothing', null],
  ['an empty message', new Uint8Array()],
  ['a value of no kind', Uint8Array.of(99, 1, 2)],
  ['a list longer than the message', Uint8Array.of(7, 1, 97, 12, 255, 255, 255, 255, 255)],
  ['a call that goes on', Uint8Array.of(...encodeMethodCall('readAll', []), 0)],
  ['lists without an end', new Uint8Array(200_000).map((_, index) => (index % 2 ? 1 : 12))],
])('%s on a channel is refused and harms nothing', async (_, message) => {
  await files.writeText('/documents/kept.txt', 'kept')
  for (const channel of [filesChannel, databaseChannel, preferencesChannel]) {
    // Sending must not fail by itself; the refusal shows only when the reply is decoded.
    const reply = await hostLink.send(channel, message)
    expect(() => decodeEnvelope(reply as Uint8Array)).toThrow()
  }
  // Reading the file again also shows that the service still answers after the bad messages.
  expect(await files.readText('/documents/kept.txt')).toBe('kept')
})

test('a method of no contract is not served', async () => {
  // Every plain object inherits `constructor` and `toString`, so a service that looked up methods
  // by name alone would find them. The reply is null, not an envelope with an error.
  for (const method of ['constructor', 'toString', 'rm']) {
    expect(await hostLink.send(filesChannel, encodeMethodCall(method, []))).toBeNull()
  }
})

test('two pages share one phone', async () => {
  const [first, second] = [linkPair(), linkPair()]
  const shared = createDevice(readSettings({ PLUMO_DATA: device.dataFolder }))
  // The second end of each pair goes to the device; the test keeps the first and sends from it as
  // a page would.
  for (const [, host] of [first, second]) shared.connect(host)
  const path = '/documents/shared.txt'
  await first[0].send(filesChannel, encodeMethodCall('write', [path, Uint8Array.of(1, 2)]))
  const reply = await second[0].send(filesChannel, encodeMethodCall('read', [path]))
  expect(decodeEnvelope(reply as Uint8Array)).toEqual(Uint8Array.of(1, 2))
  shared.close()
})
