/**
 * The export of a film: the host writes and uploads it, and the server adds it to the user's films.
 */

import { isFieldSet } from '@bufbuild/protobuf'
import { interval, Subscription } from 'rxjs'
import { awaitFilms } from '#app/cache/awaited_films.ts'
import { fileCacheManager } from '#app/cache/file_cache_manager.ts'
import { appearsInAlbum, keepFilm, moveToAlbum, pathInAlbum } from '#app/cache/own_films.ts'
import { showAlertDialog } from '#app/components/standard/standard_dialog_widget.tsx'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import {
  mvPreviewChannelApi,
  videoEditorChannelApi,
} from '#app/grpcx_init/vela_clients/channels.ts'
import { VideoExportService } from '#app/grpcx_init/vela_services/host_reports.ts'
import { addProduceExceptionLog } from '#app/logger/produce_report/produce_report_util.ts'
import { ExportPageType } from '#app/model/export_page_type.ts'
import { FilmRegistration } from '#app/pages/video_editor/export/film_registration.ts'
import { nextMayBegin, noteLeftExport } from '#app/pages/video_editor/export/left_export.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import { checkAlbumPermission } from '#app/service/account/permission_dialog_util.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import { type ServerFailure, serverFault } from '#app/service/network/server_call.ts'
import { failureText, mayHelpToRetry, reasonText } from '#app/utils/failure_text.ts'
import * as QLog from '#app/utils/q_log.ts'
import { appState } from '#packages/page_lifecycle/index.ts'
import { failureOf } from '#platform/media_failure.ts'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'
import {
  type ClipPostProgressRequest,
  type ClipPostStatusRequest,
  ClipPostStatusRequestSchema,
  ClipStatusType,
} from '#proto/gen/video_export_pb.js'
import { Notifier } from '#toolkit/notifier.ts'
import { SingleRun } from '#toolkit/single_run.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export interface VideoExportSettings {
  readonly type: ExportPageType
  readonly projectWrapper: VideoProjectWrapper
  /** The server's token for the upload. */
  readonly sessionID: string
  /** Templates have no draft. */
  readonly deleteDraft?: (() => Promise<void>) | undefined
}

export type ExportState =
  /** `progress` is that of the whole work, from 0 to 1. */
  | { readonly stage: 'exporting'; readonly progress: number }
  /** The film is uploaded, but not yet among the user's films. */
  | { readonly stage: 'registering' }
  | FinishedFilm
  | ({ readonly stage: 'failed' } & ExportFailure)

interface ExportFailure {
  /** The reason, as a text for the user. */
  readonly reason: string
  /** The way in which the user can continue. */
  readonly remedy: 'network' | 'retry' | 'none'
}

interface FinishedFilm {
  readonly stage: 'finished'
  readonly path: string
  readonly videoId: string
  /** False while the app may not use the album, undefined until the album has told. */
  readonly isInAlbum: boolean | undefined
}

interface WrittenFilm {
  readonly path: string
  /** The token by which the server knows the uploaded film. */
  readonly token?: string
}

/**
 * The longest time in seconds without any report. A slow phone and a weak network take their time
 * between two of them, but not that long.
 */
const kLongestSilence = { writing: 120, uploading: 300 }
/** The same without any progress: reports on a long film may tell the same figures for minutes. */
const kLongestStandstill = 900
/** The share of the whole work at which the film is written, and its upload begins. */
const kWritingShare = 0.6

export class VideoExport {
  readonly state = new Notifier<ExportState>({ stage: 'exporting', progress: 0 })
  private readonly reports = new Subscription()
  /** The latest attempt: what the host reports of it, or the wait for its beginning. */
  private attempt = new Subscription()
  /** False while the latest attempt only waits, and has not asked the host for the film. */
  private hasBegun = false
  /** The film that was already written, so that a retry does not repeat finished steps. */
  private written: WrittenFilm | undefined
  private readonly registration: FilmRegistration
  private readonly savings = new SingleRun()
  private readonly owner = AccountManager.instance.userId
  private isCancelled = false
  /** Seconds without a report, and without progress, while the app was seen. */
  private silence = 0
  private standstill = 0
  /** How many times as long as at first they may last. Grows, since the phone may just be slow. */
  private patience = 1

  constructor(private readonly settings: VideoExportSettings) {
    this.registration = new FilmRegistration(this.sourceType)
  }

  start(): void {
    this.registration.begin()
    this.reports.add(interval(1000).subscribe(() => this.watchProgress()))
    // Phones and browsers stop the work of a hidden app, which takes it up again when it is seen.
    this.reports.add(
      appState.listen(() => {
        this.silence = 0
        this.standstill = 0
      }),
    )
    this.exportFilm(this.settings.sessionID)
  }

  /** Continues after a failure, without repeating finished steps. */
  retry(): void {
    const { state, written } = this
    if (state.value.stage !== 'failed') return
    if (written?.token) this.registerFilm(written.path, written.token)
    else unawaited(this.exportAgain(), 'exporting again')
  }

  /** Tries again to save the film in the album, to which the app had no access. */
  async saveToAlbum(): Promise<void> {
    await this.savings.run(() => this.addToAlbum())
  }

  /**
   * Cancels the host's work. The user goes back to the project, which must not be deleted even if
   * the server still adds the film.
   */
  cancel(): void {
    this.isCancelled = true
    this.dispose()
    unawaited(this.channel.cancelExport(), 'cancelling an export')
  }

  /**
   * Stops following the host. A film that is already uploaded is still added to the user's films, and
   * the user is told how that has ended.
   */
  dispose(): void {
    this.reports.unsubscribe()
    if (this.hasBegun && this.state.value.stage === 'exporting') noteLeftExport()
  }

  /** Whether the user has left the page, and nobody else has logged in since. */
  private get isUserElsewhere(): boolean {
    const { userId } = AccountManager.instance
    return this.reports.closed && (!userId || userId === this.owner)
  }

  private get isEdited(): boolean {
    return this.settings.type === ExportPageType.VideoEditor
  }

  private get sourceType() {
    return this.isEdited ? 3 : 1
  }

  private get channel() {
    return this.isEdited ? videoEditorChannelApi : mvPreviewChannelApi
  }

  /** Gets a new upload token, since the server's tokens expire. */
  private async exportAgain(): Promise<void> {
    this.attempt.unsubscribe()
    this.hasBegun = false
    this.advanceTo(0)
    const { data: sessionId, failure } = await HttpService.requestVideoUploadToken()
    if (this.reports.closed) return
    if (failure) this.fail('requestVideoUploadToken', failure.message, serverSays(failure))
    else this.exportFilm(sessionId)
  }

  private exportFilm(sessionId: string): void {
    const attempt = new Subscription()
    this.attempt = attempt
    this.reports.add(attempt)
    attempt.add(nextMayBegin().subscribe(() => this.begin(sessionId, attempt)))
  }

  /** Asks the host for the film, and follows its reports but for those that name another export. */
  private begin(sessionId: string, attempt: Subscription): void {
    this.hasBegun = true
    this.advanceTo(0)
    const { clipPostTaskStatus, clipPostTaskProgress } = VideoExportService
    const isOwn = (named: string) => !named || named === sessionId
    attempt.add(clipPostTaskStatus.subscribe((it) => isOwn(it.sessionId) && this.onStatus(it)))
    attempt.add(clipPostTaskProgress.subscribe((it) => isOwn(it.sessionId) && this.measure(it)))
    const { projectWrapper } = this.settings
    const filmPath = this.written?.path ?? ''
    log(`start export ${this.isEdited ? 'video' : 'mv'}...`)
    const started = this.isEdited
      ? videoEditorChannelApi.export({ project: projectWrapper, sessionId, filmPath })
      : mvPreviewChannelApi.export({ videoProjectWrapper: projectWrapper, sessionId, filmPath })
    started.catch((error) => {
      if (attempt.closed) return
      const step = `exportVideo_${this.isEdited ? 've' : 'mv'}`
      this.fail(step, String(error), notMade(failureOf(error)))
    })
  }

  private measure({ encodePercent, uploadPercent }: ClipPostProgressRequest): void {
    const { value: state } = this.state
    if (state.stage !== 'exporting') return
    this.silence = 0
    const progress = kWritingShare * encodePercent + (1 - kWritingShare) * uploadPercent
    if (progress !== state.progress) this.advanceTo(progress)
  }

  private advanceTo(progress: number): void {
    this.silence = 0
    this.standstill = 0
    this.state.value = { stage: 'exporting', progress }
  }

  /** Called every second. Ends an export that gets no further, so that the user can try again. */
  private watchProgress(): void {
    const { value: state } = this.state
    if (state.stage !== 'exporting' || appState.value !== 'resumed') return
    this.silence += 1
    this.standstill += 1
    const isWritten = state.progress >= kWritingShare
    const { writing, uploading } = kLongestSilence
    const isSilent =
      this.hasBegun && this.silence >= this.patience * (isWritten ? uploading : writing)
    if (!isSilent && this.standstill < this.patience * kLongestStandstill) return
    this.patience *= 2
    this.attempt.unsubscribe()
    noteLeftExport()
    unawaited(this.channel.cancelExport(), 'cancelling an export that stands still')
    this.written = undefined
    const failure = isWritten ? noNetwork : notMade(MediaFailure.UNKNOWN)
    this.fail('watchProgress', `no progress at ${state.progress}`, failure)
  }

  /** Handles a report of the host. Of several reports of the same event, only the first counts. */
  private onStatus(report: ClipPostStatusRequest): void {
    const { encodeStatus, uploadStatus, outputPath, uploadToken, error } = report
    log(`export status: uploadStatus: ${uploadStatus}`)
    if (this.state.value.stage !== 'exporting') return
    const { Clip_Success, Clip_Failed } = ClipStatusType
    if (uploadStatus === Clip_Success) {
      log(`export and upload complete, outputPath: ${outputPath}`)
      this.written = { path: outputPath, token: uploadToken }
      this.registerFilm(outputPath, uploadToken)
    } else if (uploadStatus === Clip_Failed || encodeStatus === Clip_Failed) {
      const statuses = `uploadStatus:${uploadStatus}, encodeStatus:${encodeStatus}`
      QLog.w(`export result: error. ${statuses}, ${error}`, tag)
      this.written = outputPath ? { path: outputPath } : undefined
      this.state.value = { stage: 'failed', ...failureIn(report) }
    }
  }

  private registerFilm(path: string, token: string): void {
    this.state.value = { stage: 'registering' }
    unawaited(this.sendExportResult(path, token), 'registering a film')
  }

  private async addToAlbum(): Promise<void> {
    const { value: state } = this.state
    if (state.stage !== 'finished' || state.isInAlbum) return
    try {
      if (!(await checkAlbumPermission())) return
      this.state.value = { ...state, isInAlbum: undefined }
      const albumId = await moveToAlbum(state.path, state.videoId)
      // The film is saved, also where the phone cannot tell its new path.
      const path = await pathInAlbum(albumId).catch(() => state.path)
      this.state.value = { ...state, path, isInAlbum: true }
    } catch (error) {
      QLog.w(`saving ${state.path}: ${error}`, tag)
      this.state.value = state
      showQToast(failureText(error, '保存失败，请重试'))
    }
  }

  private async sendExportResult(written: string, token: string): Promise<void> {
    log('send export result...')
    const { data, failure, isRefused } = await this.registration.add(token)
    if (data) {
      log(`process result success: ${JSON.stringify(data)}`)
      awaitFilms(this.owner, this.sourceType, [data.videoId || null])
      const videoId = data.videoId ?? ''
      const path = await keepFilm(written, videoId)
      this.state.value = { stage: 'finished', path, videoId, isInAlbum: undefined }
      const { deleteDraft } = this.settings
      if (deleteDraft && !this.isCancelled) unawaited(deleteDraft(), 'deleting the draft')
      unawaited(this.rememberFilm(written, path, videoId), 'remembering the film')
      if (this.isUserElsewhere) showQToast('视频已保存到“我的”')
      return
    }
    // A server takes no second request for an upload that it has refused.
    if (isRefused) this.written = { path: written }
    const isCut = failure.offline && !failure.isReplyLost
    // The statistics know these two texts, letter by letter.
    const reason = isCut ? 'network not available' : 'data is null or  data.produceStatus != 1'
    const said = serverSays(failure)
    this.fail('_sendExportResult', reason, said)
    if (this.isUserElsewhere) this.tellOfRefusal(said.reason)
  }

  private async rememberFilm(written: string, path: string, videoId: string): Promise<void> {
    const isInAlbum = await appearsInAlbum(written, videoId).catch((error) => {
      QLog.w(`whether ${written} is in the album: ${error}`, tag)
      return false
    })
    this.state.value = { stage: 'finished', path, videoId, isInAlbum }
    if (!isInAlbum) await fileCacheManager.putCache(videoId, 0, path)
  }

  /** For a film whose page has closed. One that the server has refused must be exported anew. */
  private tellOfRefusal(reason: string): void {
    const title = '视频未能保存到“我的”'
    const retry = { leftTitle: '取消', rightTitle: '重试', rightAction: () => this.retry() }
    if (this.written?.token) showAlertDialog({ title, content: reason, ...retry })
    else showAlertDialog({ title, content: `${reason}，请重新导出`, rightTitle: '知道了' })
  }

  private fail(step: string, reason: string, failure: ExportFailure): void {
    QLog.w(`${step}: ${reason}`, tag)
    addProduceExceptionLog('ExportPage', step, reason)
    this.state.value = { stage: 'failed', ...failure }
  }
}

const noNetwork: ExportFailure = { reason: '网络状况异常', remedy: 'network' }

const serverSays = ({ message, offline }: ServerFailure): ExportFailure =>
  offline ? noNetwork : { reason: message, remedy: 'retry' }

const notMade = (failure: MediaFailure): ExportFailure => ({
  reason:
    failure === MediaFailure.GONE
      ? '部分素材或音乐已不存在，请更换后导出'
      : (reasonText(failure) ?? '视频生成失败'),
  remedy: mayHelpToRetry(failure) ? 'retry' : 'none',
})

function failureIn(report: ClipPostStatusRequest): ExportFailure {
  if (report.encodeStatus === ClipStatusType.Clip_Failed) return notMade(report.failure)
  if (!isFieldSet(report, ClipPostStatusRequestSchema.field.refusal)) return noNetwork
  return { reason: report.refusal || serverFault.message, remedy: 'retry' }
}

const tag = 'ExportPage'
const log = (text: string) => QLog.i(text, tag)
