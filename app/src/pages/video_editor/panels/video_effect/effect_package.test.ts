/*
 * Runs the fetching of effect packages against a simulated device and checks both ways to a
 * folder: asking the phone, and waiting for its download reports. Where the download is mocked,
 * the mock pushes reports into the same subject that the fetching code listens to, before the call
 * resolves. The reports must carry the hash of the requested effect, since others are filtered
 * out.
 */
import { create } from '@bufbuild/protobuf'
import type { Subject } from 'rxjs'
import { afterEach, expect, test, vi } from 'vitest'
import { DownloadResourceService } from '#app/grpcx_init/vela_services/host_reports.ts'
import {
  bringEffect,
  hasBeenFetched,
} from '#app/pages/video_editor/panels/video_effect/effect_package.ts'
import * as SpUtil from '#app/utils/sp_util.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { downloadChannelApi } from '#packages/plumo_download_plugin/index.ts'
import { files } from '#platform/files.ts'
import {
  type OnResourceStatusChangedRequest,
  OnResourceStatusChangedRequestSchema,
} from '#proto/gen/download_pb.js'

const device = startDevice()
/**
 * The cast gives access to `next`, so that a test can play the phone's part.
 */
const reports =
  DownloadResourceService.onResourceStatusChanged as Subject<OnResourceStatusChangedRequest>

// Puts real timers back even after a failed test, so that later ones do not hang.
afterEach(() => void vi.useRealTimers())

test.each(['android', 'ios'] as const)(
  'an effect that is on the phone is used without a network: %s',
  async (platform) => {
    await device.restart({ platform })
    await SpUtil.open()
    const effect = { hash: `snow-${platform}`, url: '/effects/snow.zip', ext: 'zip' }
    const folder = `/support/Caches/resource_file/obj/${effect.hash}`
    await files.writeText(`${folder}/config.json`, '{}')
    expect(await bringEffect(effect)).toBe(folder)
    expect(hasBeenFetched(effect)).toBe(true)
  },
)

// The first download takes the error from `outcomes` and the second takes the file, so the same
// effect fails once and then succeeds. The report with status 1 must not settle the fetch, because
// the outcome follows within the delay.
test('a fetch ends with its file or its error, also where the phone tells no status', async () => {
  const effect = { hash: 'snow', url: '/effects/snow.zip', ext: 'zip' }
  const outcomes = [{ error: 'no network' }, { filePath: '/support/snow' }]
  vi.spyOn(downloadChannelApi, 'resDownload').mockImplementation(async () => {
    // The end may be told before the file.
    for (const status of [{ downloadSize: 1n }, { status: 1 }, outcomes.shift() ?? {}]) {
      reports.next(create(OnResourceStatusChangedRequestSchema, { fileInfo: effect, status }))
    }
    return { $typeName: 'download.Void' }
  })
  await expect(bringEffect(effect)).rejects.toThrow('no network')
  expect(await bringEffect(effect)).toBe('/support/snow')
})

test.each([
  ['android', true],
  ['ios', false],
] as const)(
  'a folder that is never told is asked for where that is possible: %s',
  async (platform, isFound) => {
    await device.restart({ platform })
    await SpUtil.open()
    const fileInfo = { hash: `rain-${platform}`, url: '/effects/rain.zip', ext: 'zip' }
    const folder = `/support/Caches/resource_file/obj/${fileInfo.hash}`
    // RxJS's `delay` runs on `setInterval`, so faking this pair is enough to skip the wait; other
    // timers stay real.
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
    vi.spyOn(downloadChannelApi, 'resDownload').mockImplementation(async () => {
      // Written during the download, so the question asked before it finds nothing on Android.
      // After the delay, Android is asked again and finds the folder, while iOS has no answer and
      // the fetch rejects.
      await files.writeText(`${folder}/config.json`, '{}')
      reports.next(
        create(OnResourceStatusChangedRequestSchema, { fileInfo, status: { status: 1 } }),
      )
      vi.runAllTimers()
      return { $typeName: 'download.Void' }
    })
    const effect = bringEffect(fileInfo)
    if (isFound) expect(await effect).toBe(folder)
    else await expect(effect).rejects.toThrow('cannot be fetched')
  },
)
