/** The engine's preview of a video that is made from a template. */

import { Subscription } from 'rxjs'
import { mvPreviewChannelApi } from '#app/grpcx_init/vela_clients/channels.ts'
import { PlayStateService } from '#app/grpcx_init/vela_services/host_reports.ts'
import * as QLog from '#app/utils/q_log.ts'
import { SerialQueue } from '#platform/serial_queue.ts'
import { PlayStatusType } from '#proto/gen/preview_pb.js'
import { Notifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

const tag = 'PreviewPlayer'

export class PreviewPlayer {
  /** The engine's texture; -1 while there is no preview. */
  readonly texture = new Notifier(-1)
  /** Whether the engine has drawn a frame. */
  readonly hasPicture = new Notifier(false)
  readonly isPlaying = new Notifier(false)
  /** Milliseconds, like the duration. */
  readonly position = new Notifier(0)
  readonly duration = new Notifier(0)
  private reports = new Subscription()
  private readonly steps = new SerialQueue()
  /** The number of seeks that the engine is working on. Until they end it reports old times. */
  private seeksUnderWay = 0
  /** Whether reported times are ignored until playback starts; see `hold`. */
  private isHeld = false
  /** The time in milliseconds at which the next preview is to start. */
  private start: number | undefined

  get isClosed(): boolean {
    return this.texture.value < 0
  }

  /** Opens a preview in place of the last one. `load` sends the project to the engine. */
  open(width: number, height: number, load: () => Promise<void>): Promise<void> {
    return this.steps.run(async () => {
      await this.release()
      QLog.i(`open player, w: ${width}, h: ${height}`, tag)
      const { texture } = await mvPreviewChannelApi.createPreview({ width, height })
      try {
        await load()
      } catch (error) {
        unawaited(mvPreviewChannelApi.release({ texture }), 'releasing an empty preview')
        throw error
      }
      this.texture.value = Number(texture)
      this.reports = new Subscription()
      this.reports.add(
        PlayStateService.onPlayTimeUpdate.subscribe(({ time }) => {
          this.hasPicture.value = true
          if (this.seeksUnderWay > 0 || this.isHeld) return
          this.position.value = Math.floor(time * 1000)
        }),
      )
      this.reports.add(
        PlayStateService.onPlayStatusChanged.subscribe(({ status }) => {
          QLog.i(`playStatus changed: ${PlayStatusType[status]}`, tag)
          const { End, Error: Failure } = PlayStatusType
          if (status === End || status === Failure) this.isPlaying.value = false
        }),
      )
      if (this.start !== undefined) this.seekTo(this.start)
      this.start = undefined
    })
  }

  /** Closes the preview, after it has been opened if that is still going on. */
  close(): Promise<void> {
    return this.steps.run(() => this.release())
  }

  play(): void {
    if (this.isPlaying.value || this.isClosed) return
    this.isPlaying.value = true
    this.isHeld = false
    mvPreviewChannelApi.play().catch((error) => {
      QLog.e(`play: ${error}`, tag)
      this.isPlaying.value = false
    })
  }

  pause(): void {
    if (!this.isPlaying.value) return
    this.isPlaying.value = false
    unawaited(mvPreviewChannelApi.pause(), 'pausing a preview')
  }

  /** Asks the engine for the present state, so that two quick calls undo each other. */
  playOrPause(): Promise<void> {
    return this.steps.run(async () => {
      const { value } = await mvPreviewChannelApi.isPlaying()
      this.isPlaying.value = value
      if (value) this.pause()
      else this.play()
    })
  }

  /**
   * Keeps the position until playback starts. Meanwhile a phone may still report a frame that it
   * played before, or the time of the frame that it shows after a seek.
   */
  hold(): void {
    this.isHeld = true
  }

  seekTo(milliseconds: number): void {
    this.hold()
    this.position.value = milliseconds
    if (this.isClosed) {
      this.start = milliseconds
      return
    }
    this.seeksUnderWay += 1
    const seek = mvPreviewChannelApi.seekTo({ time: milliseconds / 1000 }).finally(() => {
      this.seeksUnderWay -= 1
    })
    unawaited(seek, 'seeking in a preview')
  }

  /** Draws the picture anew: a phone may have taken it away while the app was hidden. */
  showAgain(): void {
    if (!this.isClosed && !this.isPlaying.value) this.seekTo(this.position.value)
  }

  private async release(): Promise<void> {
    if (this.isClosed) return
    const texture = BigInt(this.texture.value)
    this.reports.unsubscribe()
    this.isPlaying.value = false
    this.hasPicture.value = false
    this.texture.value = -1
    await mvPreviewChannelApi.release({ texture })
  }
}
