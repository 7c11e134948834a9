/*
 * Drives `transCode` with a phone that the test plays: calls to the channel are spied on and
 * answered at once, and the phone's reports are pushed into the subject that the manager listens
 * to. A test begins an import, waits until the job has been started, and reports only then, since
 * a job subscribes just before it asks the phone. What the manager remembers of stops and of files
 * of earlier jobs outlives a test.
 */
import { create, type MessageInitShape } from '@bufbuild/protobuf'
import type { Subject } from 'rxjs'
import { beforeEach, expect, test, vi } from 'vitest'
import { transCodeChannelApi } from '#app/grpcx_init/vela_clients/channels.ts'
import { TranscodeService } from '#app/grpcx_init/vela_services/host_reports.ts'
import { cropInfoOfPhoto } from '#app/pages/media/crop/crop_info.ts'
import { transCode } from '#app/pages/media/transcode/trans_code_manager.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { files } from '#platform/files.ts'
import { stoppedCode } from '#platform/media_failure.ts'
import { MvReplaceableAssetSchema } from '#proto/gen/template_pb.js'
import {
  StateCode,
  type TransCodeCropInfoSchema,
  type TransCodeStateRequest,
  TransCodeStateRequestSchema,
  TransCodeType,
} from '#proto/gen/transcode_pb.js'

startDevice()
const done = { $typeName: 'mv.Void' } as const
/**
 * The answer alone ends no job: an import stays pending until reports have settled its items.
 */
const started = vi.spyOn(transCodeChannelApi, 'startTransCode').mockResolvedValue(done)
vi.spyOn(transCodeChannelApi, 'stop').mockResolvedValue(done)
const reports = TranscodeService.transCodeStateChanged as Subject<TransCodeStateRequest>
/**
 * `index` counts within the running job, not within the import. As no file is named, the report
 * counts for the item at that index.
 */
const report = (state: StateCode, errorCode = 0, index = 0) =>
  reports.next(create(TransCodeStateRequestSchema, { index, state, transCodeError: { errorCode } }))
/** Gives the app time to act on the report. */
async function finish(
  transCodeCropInfo?: MessageInitShape<typeof TransCodeCropInfoSchema>,
  index = 0,
) {
  const state = StateCode.FINISH
  reports.next(create(TransCodeStateRequestSchema, { index, state, transCodeCropInfo }))
  await new Promise((resolve) => setTimeout(resolve))
}

const path = '/temporary/photo.jpg'
const crop = { ...cropInfoOfPhoto(create(MvReplaceableAssetSchema)), path, reqWidth: 90 }
const begin = (signal: AbortSignal, crops = [crop]) =>
  transCode(crops, TransCodeType.TEMPLATE, { signal, onProgress() {}, onSoundLost() {} })

/** The files that the phone is to write, once it has been asked for the job. */
async function asked(job: number): Promise<string[]> {
  await expect.poll(() => started.mock.calls.length).toBe(job)
  const items = started.mock.calls[job - 1]?.[0]?.transCodeCropInfo ?? []
  return items.map(({ targetPath = '' }) => targetPath)
}

beforeEach(async () => {
  started.mockClear()
  // Without the file the item would fail as gone, and no job would be started.
  await files.writeText(path, 'a photo')
})

test.each([
  { describes: 'nothing', describe: () => undefined },
  { describes: 'only what was asked for', describe: (targetPath = '') => ({ targetPath }) },
])('a file of which the phone tells $describes counts as made to the request', async (phone) => {
  const made = begin(new AbortController().signal)
  const [path] = await asked(1)
  await finish(phone.describe(path))
  // The ending .jpg gives type 0, and 50 and 100 replace the crop, which the new file already
  // contains.
  expect((await made).made).toMatchObject([
    { path, type: 0, reqWidth: 90, positionX: 50, scaleX: 100 },
  ])
})

test('an import goes on when the phone reports late that the one before was stopped', async () => {
  const cancelling = new AbortController()
  const cancelled = begin(cancelling.signal)
  await expect.poll(() => started.mock.calls.length).toBe(1)
  cancelling.abort()
  await expect(cancelled).rejects.toThrow('abort')

  const next = begin(new AbortController().signal)
  await expect.poll(() => started.mock.calls.length).toBe(2)
  // A cancelled item leaves `wasStopped` set, so the stop code after it is ignored. Were the flag
  // cleared here, the import would reject with `TransCodeStop`.
  report(StateCode.CANCEL)
  report(StateCode.ERROR, stoppedCode)
  report(StateCode.FINISH)
  expect((await next).made).toHaveLength(1)
})

test.each([
  { names: 'the file', describe: (target = '') => ({ path: target }) },
  { names: 'its request', describe: (target = '') => ({ path: '/own', targetPath: target }) },
])('a cancelled import leaves no file to the next, if the phone names $names', async (phone) => {
  const cancelling = new AbortController()
  const cancelled = begin(cancelling.signal)
  const [old] = await asked(1)
  cancelling.abort()
  await expect(cancelled).rejects.toThrow('abort')

  const next = begin(new AbortController().signal, [{ ...crop, reqWidth: 70 }])
  const [file] = await asked(2)
  // Progress clears `wasStopped`, but the old file that is reported next shows that the stop may
  // still follow, and sets it again. Hence the stop code is ignored here, too.
  report(StateCode.PROGRESS)
  await finish(phone.describe(old))
  report(StateCode.ERROR, stoppedCode)
  await finish({ ...phone.describe(file), reqWidth: 70 })
  expect((await next).made).toMatchObject([{ reqWidth: 70 }])

  // Picked again, the same photo with the same crop becomes the same file.
  const again = begin(new AbortController().signal)
  expect(await asked(3)).toEqual([old])
  await finish(phone.describe(old))
  expect((await again).made).toHaveLength(1)
})

// The pattern drops all up to the last `_s`: /a/photo_s12_7.jpg becomes /own/12_7.jpg, a path that
// the app has not asked for.
test.each([
  { places: 'where it was asked to', place: (target: string) => target },
  { places: 'to a place of its own', place: (target: string) => target.replace(/.*_s/, '/own/') },
])(
  'a file that the phone writes $places and reports twice takes no place of another',
  async (phone) => {
    const crops = [70, 70, 80, 90].map((reqWidth) => ({ ...crop, reqWidth }))
    const made = begin(new AbortController().signal, crops)
    const [first = '', , , last = ''] = (await asked(1)).map(phone.place)
    await finish({ path: first })
    // The second is like the first, and so is its file.
    await finish({ path: first }, 1)
    // Ends the job with item 2 failed and item 3 open, so the second job asks for item 3 alone,
    // now at index 0. The repeated report on `first` comes in at that index and is dropped, since
    // that file was accepted for another target.
    report(StateCode.ERROR, 0, 2)
    expect((await asked(2)).map(phone.place)).toEqual([last])
    await finish({ path: first })
    await finish({ path: last })
    expect((await made).made).toMatchObject([{ path: first }, { path: first }, { path: last }])
  },
)
