/*
 * Sends small one-coloured pictures through `auditPhotos` and `auditSlots` to the sample server,
 * which refuses the red ones. The pictures are written once and shared by the tests. A test that
 * changes the device's settings must put them back, since the later ones use the same device.
 */
import { create } from '@bufbuild/protobuf'
import sharp from 'sharp'
import { beforeAll, expect, test, vi } from 'vitest'
import {
  auditPhotos,
  auditSlots,
  resultFrom,
} from '#app/pages/template/template_video/net/audit.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { files } from '#platform/files.ts'
import { MvReplaceableAssetSchema } from '#proto/gen/template_pb.js'
import { startServer } from '#sample_server/testing/start_server.ts'

const { deviceSettings, setSwitch } = await startServer()
const device = startDevice(deviceSettings)
const photo = (colour: string) => `/support/${colour}.png`

beforeAll(async () => {
  vi.spyOn(console, 'log').mockImplementation(() => {})
  // Node cannot decode pictures. Photos of this size are sent as they are.
  vi.stubGlobal('createImageBitmap', async () => ({ width: 20, height: 20, close() {} }))
  for (const background of ['red', 'green', 'white']) {
    const create = { width: 20, height: 20, channels: 3, background } as const
    await files.write(photo(background), await sharp({ create }).png().toBuffer())
  }
})

test('the service reads what the app sends, and names the photos that it refuses', async () => {
  const audit = (...colours: string[]) => auditPhotos(colours.map(photo), 60_000)
  expect(await audit('green', 'white')).toEqual({ pass: true, failedPhotos: [] })
  expect(await audit('green', 'red', 'red')).toEqual({ pass: false, failedPhotos: [1, 2] })
  expect(await audit()).toEqual({ pass: true, failedPhotos: [] })

  const { photoAudit } = deviceSettings
  // With another secret the signature differs, and the result is a failure that names no photo.
  // The restart afterwards brings back the settings that the next tests need.
  await device.restart({ photoAudit: { ...photoAudit, accessSecret: 'a wrong one' } })
  expect(await audit('green')).toEqual({ pass: false, failedPhotos: [] })
  await device.restart()
})

test('a template is told which of its slots hold rejected photos', async () => {
  const film = { path: '/temporary/made.mp4' }
  // Slot 0 is a film and slot 3 is empty, so only slots 1, 2 and 4 are sent, the last with its
  // original photo. The reply's indices 1 and 2 then stand for slots 2 and 4.
  const slots = [
    { mediaType: 1, replaceFile: film },
    { replaceFile: { path: photo('green') } },
    { replaceFile: { path: photo('red') } },
    {},
    { replaceFile: film, replaceFileOrigin: { path: photo('red') } },
  ].map((slot) => create(MvReplaceableAssetSchema, slot))
  expect(await auditSlots(slots, 60_000)).toEqual({ pass: false, failedPhotos: [2, 4] })
})

test('photos that cannot be checked in time, or at all, have not passed', async () => {
  const failed = { pass: false, failedPhotos: [] }
  // Holds back a single reply for an hour, far beyond the limit of 100 ms.
  await setSwitch({ path: '/rest/n/qmovie/app/autoAuditImageStr', delay: 3_600_000, times: 1 })
  expect(await auditPhotos([photo('green')], 100)).toEqual(failed)
  // No such file was written, so the failure comes from reading the photo, not from the time
  // limit.
  expect(await auditPhotos([photo('gone')], 60_000)).toEqual(failed)
})

test('invalid indices in the reply are ignored', () => {
  // The 3 stays, as no list of photos bounds it here; `auditSlots` drops an index that has no
  // photo.
  const reply = { result: 1, auditStatus: 2, failedList: [0, '1', 2.5, -1, 3] }
  expect(resultFrom(reply)).toEqual({ pass: false, failedPhotos: [0, 3] })
  expect(resultFrom({ result: 1, auditStatus: 1 })).toEqual({ pass: true, failedPhotos: [] })
})
