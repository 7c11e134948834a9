/** The store of an open preview page: the video, its selected slot, and whether it plays. */

import { Subscription } from 'rxjs'
import { showMineList } from '#app/blocs/mine_tab.ts'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { mvPreviewChannelApi } from '#app/grpcx_init/vela_clients/channels.ts'
import { PlayStateService } from '#app/grpcx_init/vela_services/host_reports.ts'
import { addProduceExceptionLog } from '#app/logger/produce_report/produce_report_util.ts'
import { slotAt } from '#app/pages/template/template_video/models/shown_slots.ts'
import { PreviewPlayer } from '#app/pages/template/template_video/pages/preview/preview_player.ts'
import { ProjectBloc } from '#app/pages/template/template_video/pages/project/project_bloc.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { failureText, reasonText } from '#app/utils/failure_text.ts'
import { loadedFonts } from '#app/utils/font_res_manager.ts'
import * as QLog from '#app/utils/q_log.ts'
import { pt2px } from '#app/utils/ui_pixel.ts'
import { failureOf } from '#platform/media_failure.ts'
import { SerialQueue } from '#platform/serial_queue.ts'
import { PlayStatusType } from '#proto/gen/preview_pb.js'
import type { MvAssetModel } from '#proto/gen/template_pb.js'
import { Notifier } from '#toolkit/notifier.ts'
import { phoneScreen } from '#toolkit/screen.ts'
import { unawaited } from '#toolkit/unawaited.ts'

const tag = 'PreviewPage'

export class PreviewBloc {
  readonly project: ProjectBloc
  readonly player = new PreviewPlayer()
  /** The index of the slot that is visible, or that the user has selected. */
  readonly currentSlot = new Notifier(0)
  /** The preview could not be opened, for a reason that may be known; `show` tries again. */
  readonly failure = new Notifier<{ readonly reason?: string | undefined } | null>(null)
  /** The paths of photos that the audit has rejected. */
  readonly rejectedFiles = new Notifier<readonly string[]>([])
  private readonly subscriptions = new Subscription()
  /**
   * Runs one load after the other, so that the second of two quick calls finds the preview open.
   */
  private readonly loads = new SerialQueue()
  /** Whether the preview plays as soon as no other page covers this one. */
  private wantsToPlay = true
  private isInFront = false
  private isAway = false

  constructor(model: MvAssetModel) {
    this.project = new ProjectBloc(model)
  }

  start(): void {
    unawaited(mvPreviewChannelApi.enableCustomWaterMark(), 'allowing a mark of the own')
    this.subscriptions.add(this.player.position.listen((time) => this.onPosition(time / 1000)))
    this.subscriptions.add(
      PlayStateService.onPlayStatusChanged.subscribe(({ status }) => {
        if (status === PlayStatusType.Error) this.failure.value = {}
      }),
    )
    this.subscriptions.add(PlayStateService.onExportFinished.subscribe(() => this.leaveForMine()))
    this.subscriptions.add(
      loadedFonts.listen(() => {
        // Until then, texts are drawn in another font. After a visit to other pages all is shown anyway.
        if (!this.isAway) unawaited(this.show(this.wantsToPlay), 'showing texts in their font')
      }),
    )
    unawaited(this.show(), 'showing a template')
  }

  dispose(): void {
    this.subscriptions.unsubscribe()
    unawaited(this.player.close(), 'closing the preview of a template')
  }

  /** Updates the preview, opens it if it is closed, and plays it unless it is to stay paused. */
  async show(plays = true): Promise<void> {
    const { subscriptions } = this
    if (subscriptions.closed) return
    this.wantsToPlay = plays
    this.failure.value = null
    QLog.i('_updatePreview', tag)
    try {
      await this.loads.run(async () => {
        if (subscriptions.closed) return
        await (this.player.isClosed ? this.openPlayer() : this.load(false))
      })
      this.playIfWanted()
    } catch (error) {
      QLog.e(`the preview cannot be shown: ${error}`, tag)
      this.failure.value = { reason: reasonText(failureOf(error)) }
    }
  }

  pause(): void {
    this.wantsToPlay = false
    this.player.pause()
  }

  async playOrPause(): Promise<void> {
    await this.player.playOrPause()
    this.wantsToPlay = this.player.isPlaying.value
  }

  readonly comeToFront = (): void => {
    this.isInFront = true
    this.playIfWanted()
    this.player.showAgain()
  }

  readonly leaveFront = (): void => {
    this.isInFront = false
    this.player.pause()
  }

  /**
   * Pauses the preview for a visit to other pages, and plays it afterwards, even if that has
   * failed. After a visit that does not change the film, it goes on as it was.
   */
  async whileAway(
    step: string,
    failure: string,
    visit: () => Promise<void>,
    { changesFilm = true } = {},
  ): Promise<void> {
    if (this.isAway) return
    this.isAway = true
    const playsAfterwards = changesFilm || this.wantsToPlay
    this.pause()
    try {
      await visit()
    } catch (error) {
      const reason = `${failure}: ${error}`
      QLog.e(reason, tag)
      addProduceExceptionLog(tag, step, reason)
      showQToast(failureText(error, '操作失败，请重试'))
    }
    this.isAway = false
    await this.show(playsAfterwards)
  }

  /** Selects a slot and seeks to the time at which it is visible. */
  choose(place: number): void {
    QLog.i(`new item selected, index: ${this.currentSlot.value} >>> ${place}`, tag)
    this.pause()
    const time = this.project.model.value.timeOfUserPictures[place]
    if (time !== undefined) this.player.seekTo(Math.ceil(time * 1000))
    else {
      this.player.hold()
      QLog.e('seek failed: please config timeOfUserPictures for this picture', tag)
    }
    // Last, since the seek selects the slot that is visible at its time, which may be another one.
    this.currentSlot.value = place
  }

  /** Opens the preview at the resolution of the screen, or of the video if that is lower. */
  private openPlayer(): Promise<void> {
    const { width, height } = this.project.model.value
    const scale = Math.min(1, pt2px(phoneScreen.value.width) / width)
    return this.player.open(Math.round(width * scale), Math.round(height * scale), () =>
      this.load(true),
    )
  }

  private async load(isNewPreview: boolean): Promise<void> {
    const { duration } = await this.project.update({ isNewPreview })
    this.player.duration.value = Math.floor(duration * 1000)
  }

  private playIfWanted(): void {
    if (this.wantsToPlay && this.isInFront) this.player.play()
  }

  private onPosition(seconds: number): void {
    const place = slotAt(seconds, this.project.model.value)
    const before = this.currentSlot.value
    if (place === undefined || place === before) return
    QLog.i(`currentIndex changed: ${before} >>> ${place}, currentTime: ${seconds}`, tag)
    this.currentSlot.value = place
  }

  private leaveForMine(): void {
    this.wantsToPlay = false
    showMineList('fromTemplates')
    const timer = setTimeout(() => appNavigator.popUntil(({ name }) => name === '/'), 500)
    // If the user leaves sooner, the pages must not close under their next steps.
    this.subscriptions.add(() => clearTimeout(timer))
  }
}
