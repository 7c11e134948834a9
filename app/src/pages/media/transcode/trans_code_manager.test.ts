import { create } from '@bufbuild/protobuf'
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
  type TransCodeStateRequest,
  TransCodeStateRequestSchema,
  TransCodeType,
} from '#proto/gen/transcode_pb.js'

startDevice()
const done = { $typeName: 'mv.Void' } as const
const started = vi.spyOn(transCodeChannelApi, 'startTransCode').mockResolvedValue(done)
vi.spyOn(transCodeChannelApi, 'stop').mockResolvedValue(done)
const reports = TranscodeService.transCodeStateChanged as Subject<TransCodeStateRequest>
const report = (state: StateCode, errorCode = 0) =>
  reports.next(create(TransCodeStateRequestSchema, { state, transCodeError: { errorCode } }))

const path = '/temporary/photo.jpg'
const crop = { ...cropInfoOfPhoto(create(MvReplaceableAssetSchema)), path, reqWidth: 90 }
const begin = (signal: AbortSignal) =>
  transCode([crop], TransCodeType.TEMPLATE, { signal, onProgress() {}, onSoundLost() {} })

beforeEach(async () => {
  started.mockClear()
  await files.writeText(path, 'a photo')
})

test('a file that the phone does not describe counts as made to the request', async () => {
  const made = begin(new AbortController().signal)
  await expect.poll(() => started.mock.calls.length).toBe(1)
  report(StateCode.FINISH)
  const [file] = started.mock.calls[0]?.[0]?.transCodeCropInfo ?? []
  expect((await made).made).toMatchObject([
    { path: file?.targetPath, type: 0, reqWidth: 90, positionX: 50, scaleX: 100 },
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
  report(StateCode.CANCEL)
  report(StateCode.ERROR, stoppedCode)
  report(StateCode.FINISH)
  expect((await next).made).toHaveLength(1)
})
