import { create, type MessageInitShape } from '@bufbuild/protobuf'
import { beforeEach, expect, test, vi } from 'vitest'
import { fileCacheManager } from '#app/cache/file_cache_manager.ts'
import {
  mvPreviewChannelApi,
  videoEditorChannelApi,
} from '#app/grpcx_init/vela_clients/channels.ts'
import { ExportPageType } from '#app/model/export_page_type.ts'
import { cleanProjectDraftAction } from '#app/pages/video_editor/editing/video_editor_db_utils.ts'
import { VideoExport } from '#app/pages/video_editor/export/video_export.ts'
import { HttpManager, NetworkResponse } from '#packages/plumo_network/index.ts'
import { connectHost, linkPair } from '#platform/host_link.ts'
import { appService } from '#platform/rpc.ts'
import { VideoProjectWrapperSchema } from '#proto/gen/saved_project_pb.js'
import {
  type ClipPostStatusRequestSchema,
  ClipStatusType,
  VideoExportCallback,
} from '#proto/gen/video_export_pb.js'

vi.mock('#app/pages/video_editor/editing/video_editor_db_utils.ts')
vi.mock('#app/cache/file_cache_manager.ts')

const [app, host] = linkPair()
connectHost(app)
const reports = appService(VideoExportCallback, host)
const request = vi.spyOn(HttpManager.instance, 'request')
const edited = vi.spyOn(videoEditorChannelApi, 'export')
const templated = vi.spyOn(mvPreviewChannelApi, 'export')

/** No data stand for a server that cannot be reached. */
const answer = (data?: { produceStatus: number; videoId?: string }) =>
  request.mockResolvedValueOnce(
    new NetworkResponse({
      code: data ? 200 : -1,
      message: '',
      map: data ? { data } : null,
      resultCode: data ? 1 : -1,
      isError: !data,
      data: data ?? null,
    }),
  )
const report = (status: MessageInitShape<typeof ClipPostStatusRequestSchema>) =>
  reports.clipPostTaskStatus(status)
const uploaded = {
  encodeStatus: ClipStatusType.Clip_Success,
  uploadStatus: ClipStatusType.Clip_Success,
  outputPath: '/album/film.mp4',
  uploadToken: 'token',
}

const projectWrapper = create(VideoProjectWrapperSchema, { projectId: 7n })
function start(type = ExportPageType.VideoEditor) {
  const video = new VideoExport({ type, projectWrapper, sessionID: 'session' })
  video.start()
  return video
}

beforeEach(() => {
  vi.clearAllMocks()
  for (const call of [edited, templated]) call.mockResolvedValue({ $typeName: 'mv.Void' })
  vi.mocked(cleanProjectDraftAction).mockResolvedValue()
  vi.mocked(fileCacheManager.putCache).mockResolvedValue()
})

test('a film is registered once, however often its upload is reported', async () => {
  const video = start()
  expect(edited).toHaveBeenCalledWith({ project: projectWrapper, sessionId: 'session' })
  await reports.clipPostTaskProgress({ encodePercent: 0.5 })
  expect(video.state.value).toEqual({ stage: 'exporting', progress: 0.3 })

  answer({ produceStatus: 1, videoId: '42' })
  await report({ encodeStatus: ClipStatusType.Clip_Success })
  await report(uploaded)
  await report({ ...uploaded, watermarkStatus: ClipStatusType.Clip_Success })
  await expect.poll(() => video.state.value).toEqual({ stage: 'finished', path: '/album/film.mp4' })
  await report(uploaded)
  expect(request).toHaveBeenCalledOnce()
  expect(request.mock.lastCall?.[0].fields?.body).toMatchObject({ sourceType: 3, token: 'token' })
  expect(cleanProjectDraftAction).toHaveBeenCalledExactlyOnceWith(projectWrapper)
  expect(fileCacheManager.putCache).toHaveBeenCalledExactlyOnceWith('42', 0, '/album/film.mp4')
  video.dispose()
})

test('a refused start and a failed upload can be tried again, from the beginning', async () => {
  edited.mockRejectedValueOnce(new Error('no room'))
  const video = start()
  await expect.poll(() => video.state.value.stage).toBe('failed')
  video.retry()
  await reports.clipPostTaskProgress({ encodePercent: 1, uploadPercent: 0.5 })
  expect(video.state.value).toEqual({ stage: 'exporting', progress: 0.8 })
  await report({ ...uploaded, uploadStatus: ClipStatusType.Clip_Failed })
  expect(video.state.value.stage).toBe('failed')
  await reports.clipPostTaskProgress({ encodePercent: 1, uploadPercent: 0.6 })
  expect(video.state.value.stage).toBe('failed')
  video.retry()
  video.retry()
  expect(video.state.value).toEqual({ stage: 'exporting', progress: 0 })
  expect(edited).toHaveBeenCalledTimes(3)
  video.dispose()
})

test('an uploaded film that the server does not hear of is not uploaded again; a refused one is', async () => {
  const video = start(ExportPageType.MV)
  answer()
  await report(uploaded)
  await expect.poll(() => video.state.value.stage).toBe('failed')
  answer({ produceStatus: 2 })
  video.retry()
  await expect.poll(() => request.mock.calls.length).toBe(2)
  await expect.poll(() => video.state.value.stage).toBe('failed')
  expect(templated).toHaveBeenCalledOnce()
  video.retry()
  expect(templated).toHaveBeenCalledTimes(2)

  answer({ produceStatus: 1 })
  await report(uploaded)
  await expect.poll(() => video.state.value.stage).toBe('finished')
  expect(request.mock.lastCall?.[0].fields?.body).toMatchObject({ sourceType: 1 })
  expect(cleanProjectDraftAction).not.toHaveBeenCalled()
  video.dispose()
})
