import { create, type MessageInitShape } from '@bufbuild/protobuf'
import { beforeEach, expect, test, vi } from 'vitest'
import { fileCacheManager } from '#app/cache/file_cache_manager.ts'
import { mediaCacheManager } from '#app/cache/media_cache_manager.ts'
import {
  mvPreviewChannelApi,
  videoEditorChannelApi,
  videoProjectChannelApi,
} from '#app/grpcx_init/vela_clients/channels.ts'
import { ExportPageType } from '#app/model/export_page_type.ts'
import { cleanProjectDraftAction } from '#app/pages/video_editor/editing/video_editor_db_utils.ts'
import { VideoExport } from '#app/pages/video_editor/export/video_export.ts'
import { checkAlbumId } from '#packages/plumo_album_search/index.ts'
import { HttpManager, NetworkResponse } from '#packages/plumo_network/index.ts'
import { type AlbumMethods, albumChannel } from '#platform/album.ts'
import { serveBridge } from '#platform/bridge.ts'
import { connectHost, linkPair } from '#platform/host_link.ts'
import { serveHostService } from '#platform/host_service.ts'
import { type PermissionsService, permissionsChannel } from '#platform/permissions.ts'
import { appService } from '#platform/rpc.ts'
import { VideoProjectWrapperSchema } from '#proto/gen/saved_project_pb.js'
import {
  type ClipPostStatusRequestSchema,
  ClipStatusType,
  VideoExportCallback,
} from '#proto/gen/video_export_pb.js'

vi.mock('#app/pages/video_editor/editing/video_editor_db_utils.ts')
vi.mock('#app/cache/file_cache_manager.ts')
vi.mock('#app/cache/media_cache_manager.ts')
vi.mock('#packages/plumo_album_search/index.ts')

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
  vi.mocked(mediaCacheManager.putCache).mockResolvedValue()
  vi.mocked(checkAlbumId).mockResolvedValue(true)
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
  await expect
    .poll(() => video.state.value)
    .toMatchObject({ stage: 'finished', path: '/album/film.mp4', isInAlbum: true })
  await report(uploaded)
  expect(request).toHaveBeenCalledOnce()
  expect(request.mock.lastCall?.[0].fields?.body).toMatchObject({ sourceType: 3, token: 'token' })
  expect(cleanProjectDraftAction).toHaveBeenCalledExactlyOnceWith(projectWrapper)
  expect(mediaCacheManager.putCache).toHaveBeenCalledExactlyOnceWith('42', 0, '/album/film.mp4')
  expect(fileCacheManager.putCache).not.toHaveBeenCalled()
  video.dispose()
})

test('a film that a closed album did not take is saved once the user opens it', async () => {
  vi.mocked(checkAlbumId).mockResolvedValue(false)
  const video = start()
  answer({ produceStatus: 1, videoId: '42' })
  await report({ ...uploaded, outputPath: '/temporary/film.mp4' })
  await expect.poll(() => video.state.value).toMatchObject({ isInAlbum: false })

  const request = vi.fn<PermissionsService['request']>(async () => 'permanentlyDenied')
  serveHostService<Pick<PermissionsService, 'request'>>(permissionsChannel, host, { request })
  const load = vi.spyOn(videoProjectChannelApi, 'loadFileToAlbum')
  await video.saveToAlbum()
  expect(load).not.toHaveBeenCalled()

  request.mockResolvedValue('granted')
  serveBridge<Pick<AlbumMethods, 'getFullSizeFile'>>(albumChannel, host, {
    getFullSizeFile: ({ assetId }) => `/album/${assetId}`,
  })
  load.mockResolvedValue({ $typeName: 'mv.LoadFileToAlbumResult', status: true, albumId: '7' })
  await Promise.all([video.saveToAlbum(), video.saveToAlbum()])
  expect(load).toHaveBeenCalledOnce()
  expect(video.state.value).toMatchObject({ isInAlbum: true, path: '/album/7' })
  video.dispose()
})

test('a project stays when its export is cancelled while the end of the upload is being reported', async () => {
  vi.spyOn(videoEditorChannelApi, 'cancelExport').mockResolvedValue({ $typeName: 'mv.Void' })
  const video = start()
  video.cancel()
  await report(uploaded)
  expect(video.state.value.stage).toBe('exporting')
  expect(request).not.toHaveBeenCalled()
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
