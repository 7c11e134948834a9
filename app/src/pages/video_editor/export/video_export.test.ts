/*
 * Runs VideoExport from start to its end with the test in the place of both the phone and the
 * server. Reports sent from the host end of a linked pair move the export on, and replies queued
 * on the request spy answer its registrations and its requests for an upload token. Replies are
 * used in the order they were queued, so each has to be queued before the step that asks for it.
 * The spies and the record of left exports are shared by the tests, and beforeEach sets them back.
 */
import { create, type MessageInitShape } from '@bufbuild/protobuf'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { fileCacheManager } from '#app/cache/file_cache_manager.ts'
import { mediaCacheManager } from '#app/cache/media_cache_manager.ts'
import { showAlertDialog } from '#app/components/standard/standard_dialog_widget.tsx'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import {
  mvPreviewChannelApi,
  videoEditorChannelApi,
  videoProjectChannelApi,
} from '#app/grpcx_init/vela_clients/channels.ts'
import { ExportPageType } from '#app/model/export_page_type.ts'
import { MineVideoBloc } from '#app/pages/mine/bloc/mine_video_bloc.ts'
import { VideoExport } from '#app/pages/video_editor/export/video_export.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import { loggedInUser } from '#app/service/account/testing/logged_in_user.ts'
import { appState } from '#packages/page_lifecycle/index.ts'
import { checkAlbumId } from '#packages/plumo_album_search/index.ts'
import { HttpManager, NetworkResponse } from '#packages/plumo_network/index.ts'
import { type AlbumMethods, albumChannel } from '#platform/album.ts'
import { serveBridge } from '#platform/bridge.ts'
import { connectHost, linkPair } from '#platform/host_link.ts'
import { serveHostService } from '#platform/host_service.ts'
import { type PermissionsService, permissionsChannel } from '#platform/permissions.ts'
import { appService } from '#platform/rpc.ts'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'
import { LoadFileToAlbumResultSchema } from '#proto/gen/media_pb.js'
import { VideoProjectWrapperSchema } from '#proto/gen/saved_project_pb.js'
import {
  type ClipPostStatusRequestSchema,
  ClipStatusType,
  VideoExportCallback,
} from '#proto/gen/video_export_pb.js'

// These modules are replaced by mocks whose functions do nothing and return undefined. The results
// that an export needs are set in beforeEach, and dialogs and toasts are read from the recorded
// calls.
vi.mock('#app/cache/file_cache_manager.ts')
vi.mock('#app/cache/media_cache_manager.ts')
vi.mock('#app/components/standard/standard_dialog_widget.tsx')
vi.mock('#app/components/standard/standard_toast_widget.tsx')
vi.mock('#packages/plumo_album_search/index.ts')

const [app, host] = linkPair()
connectHost(app)
const reports = appService(VideoExportCallback, host)
const request = vi.spyOn(HttpManager.instance, 'request')
const edited = vi.spyOn(videoEditorChannelApi, 'export')
const templated = vi.spyOn(mvPreviewChannelApi, 'export')

/** Without an argument the server cannot be reached. */
const response = (map?: { result?: number; error_msg?: string; data?: object }) =>
  new NetworkResponse({
    code: map ? 200 : -1,
    message: '',
    map: map ?? null,
    resultCode: map ? (map.result ?? 1) : -1,
    isError: !map,
    data: map?.data ?? null,
  })
/** Queues a reply of the server. */
const answer = (...reply: Parameters<typeof response>) =>
  request.mockResolvedValueOnce(response(...reply))
/**
 * The reply to a registration that succeeds. The number given here is the key under which the film
 * is later put into the media cache.
 */
const accept = (videoId: string) => answer({ data: { produceStatus: 1, videoId } })
/**
 * The reply to the token request of a retry. The signature comes back as the sessionId of the next
 * export call, which is how the tests recognise that call.
 */
const grantUpload = (uploadSignature: string) => answer({ data: { uploadSignature } })
/**
 * The spy also records token requests and lists of films, so registrations have to be picked out
 * by their path.
 */
const registrations = () => request.mock.calls.filter(([{ path }]) => path.endsWith('upload'))
const report = (status: MessageInitShape<typeof ClipPostStatusRequestSchema>) =>
  reports.clipPostTaskStatus(status)
/**
 * The complete status: the film is written and sent. This is what makes an export register its
 * film, and tests vary single fields of it.
 */
const uploaded = {
  encodeStatus: ClipStatusType.Clip_Success,
  uploadStatus: ClipStatusType.Clip_Success,
  outputPath: '/album/film.mp4',
  uploadToken: 'token',
}

const projectWrapper = create(VideoProjectWrapperSchema, { projectId: 7n })
const deleteDraft = vi.fn(async () => {})
function start(type = ExportPageType.VideoEditor, sessionID = 'session') {
  const video = new VideoExport({ type, projectWrapper, sessionID, deleteDraft })
  video.start()
  return video
}

beforeEach(async () => {
  // Otherwise an export would wait for the end of one that an earlier test has left.
  await reports.clipPostTaskProgress({ sessionId: 'named' })
  // The spies live as long as the module. Without this, checks such as toHaveBeenCalledOnce would
  // count the calls of earlier tests.
  vi.clearAllMocks()
  // The user has no films yet.
  request.mockResolvedValue(response({ data: { datas: [] } }))
  for (const call of [edited, templated]) call.mockResolvedValue({ $typeName: 'mv.Void' })
  vi.mocked(fileCacheManager.putCache).mockResolvedValue()
  vi.mocked(mediaCacheManager.putCache).mockResolvedValue()
  // By default the album finds a film at the first look. Tests of a late or missing film put their
  // own answers in front of this one or replace it.
  vi.mocked(checkAlbumId).mockResolvedValue(true)
})

test('a film is registered once, however often its upload is reported', async () => {
  const video = start()
  expect(edited).toHaveBeenCalledWith({
    project: projectWrapper,
    sessionId: 'session',
    filmPath: '',
  })
  await reports.clipPostTaskProgress({ encodePercent: 0.5 })
  // Half of the encoding gives 0.3. Together with the 0.8 expected further down for all of the
  // encoding and half of the upload, this fits shares of 0.6 and 0.4.
  expect(video.state.value).toEqual({ stage: 'exporting', progress: 0.3 })

  accept('42')
  // A film that is written but not yet sent must not be registered. The next two reports are both
  // complete, and a third follows after the end, yet one registration is expected.
  await report({ encodeStatus: ClipStatusType.Clip_Success })
  await report(uploaded)
  await report({ ...uploaded, watermarkStatus: ClipStatusType.Clip_Success })
  await expect
    .poll(() => video.state.value)
    .toMatchObject({ stage: 'finished', path: '/album/film.mp4', isInAlbum: true })
  await report(uploaded)
  expect(registrations()).toHaveLength(1)
  expect(request.mock.lastCall?.[0].fields?.body).toMatchObject({ sourceType: 3, token: 'token' })
  expect(deleteDraft).toHaveBeenCalledOnce()
  expect(mediaCacheManager.putCache).toHaveBeenLastCalledWith('42', 0, '/album/film.mp4')
  expect(fileCacheManager.putCache).not.toHaveBeenCalled()
  video.dispose()
})

test.each([
  [1, 'finished'],
  [2, 'finished'],
  [-1, 'failed'],
])('a film that the server registers with the status %i has %s', async (produceStatus, stage) => {
  const video = start()
  // Queued before the report, because the report sets off the registration that takes this reply.
  answer({ data: { produceStatus, videoId: '42' } })
  await report(uploaded)
  await expect.poll(() => video.state.value.stage).toBe(stage)
  video.dispose()
})

test('a film that the album finds late is there all the same', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  onTestFinished(() => {
    vi.useRealTimers()
  })
  // Five looks find nothing and the sixth falls back to the default of beforeEach. With a second
  // between looks, the 5000 ms below are just enough.
  for (let second = 0; second < 5; second++) vi.mocked(checkAlbumId).mockResolvedValueOnce(false)
  const video = start()
  accept('42')
  await report(uploaded)
  // The state must have the field, with undefined as its value. An exporting state, which lacks
  // it, does not match, so this waits for the film to be registered.
  await expect.poll(() => video.state.value).toMatchObject({ isInAlbum: undefined })
  // The phone may end the app now.
  expect(mediaCacheManager.putCache).toHaveBeenLastCalledWith('42', 0, '/album/film.mp4')
  await vi.advanceTimersByTimeAsync(5000)
  expect(video.state.value).toMatchObject({ isInAlbum: true })
  expect(fileCacheManager.putCache).not.toHaveBeenCalled()
  video.dispose()
})

test('a film is saved in the album as soon as the user allows that', async () => {
  vi.mocked(checkAlbumId).mockResolvedValue(false)
  const video = start()
  accept('42')
  await report({ ...uploaded, outputPath: '/temporary/film.mp4' })
  await expect.poll(() => video.state.value).toMatchObject({ isInAlbum: false })

  // From here on this name means the answer of the permission dialog and hides the request spy of
  // the server. The registration above had to be queued before.
  const request = vi.fn<PermissionsService['request']>(async () => 'permanentlyDenied')
  serveHostService<Pick<PermissionsService, 'request'>>(permissionsChannel, host, { request })
  const load = vi.spyOn(videoProjectChannelApi, 'loadFileToAlbum')
  await video.saveToAlbum()
  expect(load).not.toHaveBeenCalled()

  request.mockResolvedValue('granted')
  serveBridge<Pick<AlbumMethods, 'getFullSizeFile'>>(albumChannel, host, {
    getFullSizeFile({ assetId }) {
      // An iPhone may take its time for this.
      expect(video.state.value).toMatchObject({ isInAlbum: undefined })
      return `/album/${assetId}`
    },
  })
  // The user has allowed it, but the phone fails to save. The state has to go from undefined back
  // to false, or the button for another attempt would not return.
  load.mockResolvedValueOnce(create(LoadFileToAlbumResultSchema, { status: false }))
  await video.saveToAlbum()
  expect(video.state.value).toMatchObject({ isInAlbum: false })
  load.mockResolvedValue(create(LoadFileToAlbumResultSchema, { status: true, albumId: '7' }))
  // Two taps at once share one saving: with the failed attempt before, that makes two calls and
  // not three. The path then changes to the file that the album names for asset 7.
  await Promise.all([video.saveToAlbum(), video.saveToAlbum()])
  expect(load).toHaveBeenCalledTimes(2)
  expect(video.state.value).toMatchObject({ isInAlbum: true, path: '/album/7' })
  video.dispose()
})

test('cancelling at the end of the upload keeps the project', async () => {
  vi.spyOn(videoEditorChannelApi, 'cancelExport').mockResolvedValue({ $typeName: 'mv.Void' })
  const video = start()
  video.cancel()
  await report(uploaded)
  // The complete status comes after the cancelling and changes nothing. Without a registration the
  // film does not count as finished.
  expect(video.state.value.stage).toBe('exporting')
  expect(registrations()).toEqual([])
})

test.each([
  ['names its exports', 'session', 'next'],
  ['does not name its exports', '', ''],
])(
  'a phone that %s and goes on with a cancelled one does not end the next',
  async (_, cancelled, next) => {
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'performance'] })
    onTestFinished(() => {
      vi.useRealTimers()
    })
    vi.spyOn(videoEditorChannelApi, 'cancelExport').mockResolvedValue({ $typeName: 'mv.Void' })
    const first = start()
    // Decides which way the rest goes: a sessionId lets the next export begin at once, an empty
    // one makes it wait for silence. It overrides the named report of beforeEach.
    await reports.clipPostTaskProgress({ encodePercent: 0.1, sessionId: cancelled })
    first.cancel()
    // This export is given up right after its start. That must not release the next one from
    // waiting for the first.
    start(ExportPageType.VideoEditor, 'given up').cancel()

    edited.mockClear()
    const video = start(ExportPageType.VideoEditor, 'next')
    vi.advanceTimersByTime(5000)
    await reports.clipPostTaskProgress({ encodePercent: 1, sessionId: cancelled })
    vi.advanceTimersByTime(5000)
    // Without names, the report at 5 s restarted the silence, and at 10 s only 5 of the 6 seconds
    // have passed. With names, the next export has begun already.
    expect(edited).toHaveBeenCalledTimes(cancelled ? 1 : 0)
    // The end of the old export restarts the silence once more, so the next begins 6 s later. Its
    // path and its full progress must not show up in the new export, whose progress stays at 0.
    await report({ ...uploaded, outputPath: '/album/old.mp4', sessionId: cancelled })
    expect(video.state.value).toEqual({ stage: 'exporting', progress: 0 })
    vi.advanceTimersByTime(6000)
    expect(edited).toHaveBeenCalledOnce()

    accept('42')
    await report({ ...uploaded, sessionId: next })
    await expect.poll(() => video.state.value).toMatchObject({ path: '/album/film.mp4' })
    video.dispose()
  },
)

// The lists are the result codes of successive registrations. A missing network is told after one
// attempt, a broken gateway after three.
test.each([
  ['finds no network', [-1], '网络状况异常'],
  ['meets a broken gateway', [502, 502, 502], '服务异常，请稍后重试'],
])(
  'a film that %s after the user has gone back can still be added, beside its project',
  async (_, failures, reason) => {
    vi.useFakeTimers({ toFake: ['setTimeout'] })
    onTestFinished(() => {
      vi.useRealTimers()
    })
    vi.spyOn(videoEditorChannelApi, 'cancelExport').mockResolvedValue({ $typeName: 'mv.Void' })
    const video = start()
    for (const resultCode of failures) {
      request.mockImplementationOnce(async () => {
        // Cancelling inside the reply puts the user's leaving between the request and its answer,
        // when the film is already uploaded.
        video.cancel()
        return new NetworkResponse({ ...response(), resultCode })
      })
    }
    await report(uploaded)
    // Gives the repeated attempts their pauses. A failure left in the queue would be used up by
    // the registration from the dialog below, in place of the accepting reply.
    await vi.advanceTimersByTimeAsync(5000)
    const dialog = vi.mocked(showAlertDialog).mock.lastCall?.[0]
    expect(dialog?.content).toBe(reason)
    accept('42')
    // The dialog is a mock, so the test presses its right button itself. The registration that
    // follows uses the same token, which shows that nothing is uploaded again.
    dialog?.rightAction?.()
    await expect.poll(() => vi.mocked(showQToast).mock.calls).toEqual([['视频已保存到“我的”']])
    expect(request.mock.lastCall?.[0].fields?.body).toMatchObject({ token: 'token' })
    // The user went back to the project and may be working on it, so its draft stays even though
    // the film has been added.
    expect(deleteDraft).not.toHaveBeenCalled()
  },
)

test('another user hears nothing of a film whose user has logged out', async () => {
  vi.spyOn(videoEditorChannelApi, 'cancelExport').mockResolvedValue({ $typeName: 'mv.Void' })
  const account = AccountManager.instance
  onTestFinished(() => {
    account.user = null
  })
  // One round succeeds and one is refused, as the first would otherwise lead to a toast and the
  // second to a dialog. The user changes while the reply is on its way.
  for (const reply of [{ data: { produceStatus: 1, videoId: '42' } }, { result: 500 }]) {
    account.user = loggedInUser({ userId: 1 })
    const video = start()
    request.mockImplementationOnce(async () => {
      video.cancel()
      account.user = loggedInUser({ userId: 2 })
      return response(reply)
    })
    await report(uploaded)
    // Waits until the reply has been dealt with. Otherwise the checks below could pass merely
    // because nothing had happened yet.
    await expect.poll(() => video.state.value.stage).toMatch(/finished|failed/)
  }
  expect(showQToast).not.toHaveBeenCalled()
  expect(showAlertDialog).not.toHaveBeenCalled()
})

test('a failure comes with its reason and a remedy', async () => {
  const { Clip_Success, Clip_Failed } = ClipStatusType
  const unwritten = { encodeStatus: Clip_Failed }
  const unsent = { encodeStatus: Clip_Success, uploadStatus: Clip_Failed }
  const { GONE, UNSUPPORTED, NO_ROOM } = MediaFailure
  const video = start()
  // Each row is reported to the same export, which a retry brings back to work in between. A
  // refusal that is present but empty means that the server said no without a reason, while a
  // missing one is put down to the network.
  for (const [status, reason, remedy] of [
    [{ ...unwritten, failure: GONE }, '部分素材或音乐已不存在，请更换后导出', 'none'],
    [{ ...unwritten, failure: UNSUPPORTED }, '此手机无法解码该素材，请更换素材', 'none'],
    [{ ...unwritten, failure: NO_ROOM }, '手机剩余空间不足100M，请清理后重试', 'retry'],
    [unwritten, '视频生成失败', 'retry'],
    [unsent, '网络状况异常', 'network'],
    [{ ...unsent, refusal: '视频过大' }, '视频过大', 'retry'],
    [{ ...unsent, refusal: '' }, '服务异常，请稍后重试', 'retry'],
  ] as const) {
    await report(status)
    expect(video.state.value).toEqual({ stage: 'failed', reason, remedy })
    grantUpload('later')
    video.retry()
    await expect.poll(() => edited.mock.lastCall?.[0]?.sessionId).toBe('later')
    // All rounds use the same token, so a call left from the round before would satisfy the next
    // poll at once.
    edited.mockClear()
  }
  const printed = vi.spyOn(console, 'log')
  // The error text of the phone is meant for the log. The reasons checked above come without it.
  await report({ ...unsent, error: 'the connection is refused' })
  expect(printed.mock.lastCall?.[0]).toContain('the connection is refused')
  video.dispose()
})

test('a retry exports again, or only uploads a film that is written', async () => {
  edited.mockRejectedValueOnce(new Error('busy'))
  const video = start()
  await expect.poll(() => video.state.value.stage).toBe('failed')
  answer()
  video.retry()
  // The second tap comes while the first still asks for a token. It has to be ignored, as the
  // single queued failure covers one request.
  video.retry()
  await expect.poll(() => video.state.value).toMatchObject({ reason: '网络状况异常' })
  expect(edited).toHaveBeenCalledOnce()

  grantUpload('second')
  video.retry()
  // The first export failed before a film was written, so the path is empty and the phone has to
  // encode.
  await expect.poll(() => edited.mock.lastCall?.[0]).toMatchObject({ filmPath: '' })
  await reports.clipPostTaskProgress({ encodePercent: 1, uploadPercent: 0.5 })
  expect(video.state.value).toEqual({ stage: 'exporting', progress: 0.8 })
  const outputPath = '/temporary/film.mp4'
  await report({ ...uploaded, outputPath, uploadStatus: ClipStatusType.Clip_Failed })
  // A late report of progress must not turn a failed export back into a running one, since the
  // user may be about to tap for a retry.
  await reports.clipPostTaskProgress({ encodePercent: 1, uploadPercent: 0.6 })
  expect(video.state.value.stage).toBe('failed')

  grantUpload('third')
  video.retry()
  // The failed status named a written film. The retry hands over its path with the new token, so
  // the phone can upload without encoding again.
  await expect
    .poll(() => edited.mock.lastCall?.[0])
    .toMatchObject({ sessionId: 'third', filmPath: outputPath })
  video.dispose()
})

test('an export that gets no further fails, but not while it is slow or the app is hidden', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'performance'] })
  onTestFinished(() => {
    vi.useRealTimers()
    appState.value = 'resumed'
  })
  const cancelExport = vi.spyOn(videoEditorChannelApi, 'cancelExport')
  cancelExport.mockResolvedValue({ $typeName: 'mv.Void' })
  const minutes = (count: number) => vi.advanceTimersByTime(count * 60_000)
  const video = start()
  // Three steps of 1.5 minutes exceed the limit for silence together but not singly, which shows
  // that a report starts the time anew.
  for (const encodePercent of [0.1, 0.2, 0.3]) {
    minutes(1.5)
    await reports.clipPostTaskProgress({ encodePercent })
  }
  minutes(1.5)
  appState.value = 'paused'
  minutes(30)
  appState.value = 'resumed'
  // The 1.5 minutes before hiding and these would be too long together. The time starts anew when
  // the app is seen again, and the 30 hidden minutes do not count.
  minutes(1.5)
  expect(video.state.value.stage).toBe('exporting')
  await reports.clipPostTaskProgress({ encodePercent: 0.3 })
  minutes(1.5)
  expect(video.state.value.stage).toBe('exporting')
  // Now 2.5 minutes have passed since the last report. The limit while encoding thus lies above
  // the 1.5 minutes that were still accepted.
  minutes(1)
  expect(video.state.value).toEqual({ stage: 'failed', reason: '视频生成失败', remedy: 'retry' })
  expect(cancelExport).toHaveBeenCalledOnce()

  const states = [video.state.value.stage]
  // The token takes half a minute to arrive. During that time the retry must already show as
  // exporting, and the silence that ended the first attempt must not end this one.
  request.mockImplementationOnce(async () => {
    minutes(0.5)
    states.push(video.state.value.stage)
    return response({ data: { uploadSignature: 'again' } })
  })
  video.retry()
  await expect.poll(() => edited.mock.lastCall?.[0]).toMatchObject({ sessionId: 'again' })
  expect(states).toEqual(['failed', 'exporting'])
  await reports.clipPostTaskProgress({ encodePercent: 1, uploadPercent: 0.1 })
  // An upload is given far more time than encoding: 9 silent minutes pass, 11 do not. The remedy
  // then points to the network.
  minutes(9)
  expect(video.state.value.stage).toBe('exporting')
  minutes(2)
  expect(video.state.value).toMatchObject({ stage: 'failed', remedy: 'network' })
  video.dispose()

  const repeating = start()
  // Reports arrive every minute but repeat the same progress. They put off the short limit, so a
  // longer one without progress has to end the export within 16 minutes.
  for (let minute = 0; minute < 16; minute++) {
    await reports.clipPostTaskProgress({ encodePercent: 0.3 })
    minutes(1)
  }
  expect(repeating.state.value.stage).toBe('failed')
  repeating.dispose()
})

test('an export may wait for long until the phone has ended the one before', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'performance'] })
  onTestFinished(() => {
    vi.useRealTimers()
  })
  vi.spyOn(videoEditorChannelApi, 'cancelExport').mockResolvedValue({ $typeName: 'mv.Void' })
  const seconds = (count: number) => vi.advanceTimersByTime(count * 1000)
  const workFor = async (minutes: number) => {
    // A report every 5 seconds stays below the silence of 6 seconds, so a left export seems to go
    // on. One minute makes 12 reports, and they carry no sessionId, which turns the waiting on.
    for (let second = 0; second < minutes * 60; second += 5) {
      await reports.clipPostTaskProgress({ encodePercent: 0.5 })
      seconds(5)
    }
  }
  const first = start()
  await workFor(1)
  first.cancel()
  edited.mockClear()
  const next = start()
  await workFor(14)
  // The reports of the old export show half the encoding, but the waiting one keeps its progress
  // of 0 and is not failed after 14 minutes.
  expect(next.state.value).toEqual({ stage: 'exporting', progress: 0 })
  // This one is cancelled before it reached the phone, so it must not restart the silence. The
  // last report is 5 seconds old, and one more second lets the waiting export begin.
  start().cancel()
  expect(edited).not.toHaveBeenCalled()
  seconds(1)
  expect(edited).toHaveBeenCalledOnce()
  // The time without a report is measured from the beginning on the phone. Had the 14 minutes of
  // waiting counted, the export would have failed here.
  seconds(100)
  expect(next.state.value.stage).toBe('exporting')
  next.cancel()

  const endless = start()
  // Waiting has an end, too: an export that cannot begin for 16 minutes fails and offers a retry.
  await workFor(16)
  expect(endless.state.value).toMatchObject({ stage: 'failed', remedy: 'retry' })
  endless.dispose()
})

test('a film that found no network is registered again, and a refused one is uploaded anew', async () => {
  const video = start(ExportPageType.MV)
  const told = () => (video.state.value.stage === 'failed' ? video.state.value.reason : '')
  answer()
  await report(uploaded)
  await expect.poll(told).toBe('网络状况异常')
  answer({ result: 403, error_msg: '该账号暂无权限' })
  video.retry()
  await expect.poll(told).toBe('该账号暂无权限')
  // The retry after the lost network repeated just the registration, so the phone was asked to
  // export once in all.
  expect(templated).toHaveBeenCalledOnce()

  // After a refusal the old token is not used again. The retry fetches a new one and passes the
  // written film, so that it is sent anew without encoding.
  grantUpload('again')
  video.retry()
  await expect
    .poll(() => templated.mock.lastCall?.[0])
    .toMatchObject({ sessionId: 'again', filmPath: uploaded.outputPath })
  accept('42')
  await report(uploaded)
  await expect.poll(() => video.state.value.stage).toBe('finished')
  expect(request.mock.lastCall?.[0].fields?.body).toMatchObject({ sourceType: 1 })
  video.dispose()
})

test('a new film appears in the list of own films, wherever the user is by then', async () => {
  AccountManager.instance.user = loggedInUser()
  const films = new MineVideoBloc(3)
  // Fills the list with film 7 before the export starts. The two replies queued later serve the
  // registration first and then the reloading of the list.
  answer({ data: { datas: [{ productId: '7' }] } })
  await films.getNewData()
  const video = start()
  accept('42')
  answer({ data: { datas: [{ productId: '42' }] } })
  await report(uploaded)
  // Film 42 is put in front and film 7 stays, although the second reply of the server does not
  // contain it.
  await expect
    .poll(() => films.content.value.items)
    .toMatchObject([{ photoId: 42n }, { photoId: 7n }])
  video.dispose()
})
