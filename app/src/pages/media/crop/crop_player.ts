/**
 * Plays the visible part of a clip in a loop. While files are being made the player is released,
 * since a phone can decode only a few films at a time, and a still picture replaces it.
 */

import type { CropInfo } from '#app/pages/media/crop/crop_info.ts'
import { VideoPlayerController, type VideoPlayerValue } from '#packages/tovi_player_plugin/index.ts'
import type { Size } from '#proto/size.ts'
import { Notifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export type CropPlayerEvent =
  'video_crop_init' | 'video_crop_init_success' | 'video_crop_init_error'

export interface Clip extends Size {
  /** Seconds. */
  readonly duration: number
}

interface Shown {
  /** Undefined until the first frame has been drawn. */
  readonly clip: Clip | undefined
  readonly controller: VideoPlayerController | undefined
  /** The address of a still picture, which lies under the player. */
  readonly still: string | undefined
}

/** The owner opens it and disposes it. */
export class CropPlayer {
  readonly shown = new Notifier<Shown>({
    clip: undefined,
    controller: undefined,
    still: undefined,
  })
  /** The time at which the slot's part begins, in seconds. */
  start: number
  private controller: VideoPlayerController | undefined
  private isPlaying = true
  /** Milliseconds. */
  private position: number
  private endTimer = 0
  private isDisposed = false

  constructor(
    private readonly cropInfo: CropInfo,
    private readonly report: (event: CropPlayerEvent) => void,
  ) {
    this.start = cropInfo.timeStamp
    this.position = this.start * 1000
  }

  get isOpen(): boolean {
    return this.shown.value.controller !== undefined
  }

  /** Starts the player, where it was released if it was. */
  async open(): Promise<void> {
    if (this.isDisposed) return
    const { position } = this
    const controller = new VideoPlayerController(this.cropInfo.path)
    this.controller = controller
    this.isPlaying = true
    this.report('video_crop_init')
    const isReady = await controller.initialize()
    if (this.controller !== controller) return
    const { duration, size } = controller.value.value
    if (!isReady || !duration || !size) return this.report('video_crop_init_error')
    this.report('video_crop_init_success')
    await controller.seekTo(position)
    if (this.controller !== controller) return
    controller.value.listen((value) => this.onPlayerValue(controller, value))
    const clip = { ...size, duration: duration / 1000 }
    this.shown.value = { ...this.shown.value, clip, controller }
    if (this.isPlaying) controller.play()
  }

  play(): void {
    this.isPlaying = true
    this.controller?.play()
  }

  pause(): void {
    this.isPlaying = false
    this.controller?.pause()
  }

  /** Moves the beginning of the slot's part. */
  startAt(seconds: number): void {
    this.start = seconds
    if (this.controller) unawaited(this.controller.seekTo(seconds * 1000), 'seeking in a clip')
  }

  async release(): Promise<void> {
    this.pause()
    const { controller } = this
    const picture = await controller?.dumpNextFrame().catch(() => null)
    if (this.controller !== controller) return
    if (picture) await this.showStill(picture)
    this.close()
  }

  dispose(): void {
    this.isDisposed = true
    this.close()
    URL.revokeObjectURL(this.shown.value.still ?? '')
  }

  private close(): void {
    clearTimeout(this.endTimer)
    this.shown.value = { ...this.shown.value, controller: undefined }
    const { controller } = this
    this.controller = undefined
    controller?.dispose()
  }

  private async showStill(picture: Uint8Array): Promise<void> {
    const still = URL.createObjectURL(new Blob([new Uint8Array(picture)]))
    URL.revokeObjectURL(this.shown.value.still ?? '')
    this.shown.value = { ...this.shown.value, still }
    // Waits for the picture, so that there is no gap when the player disappears.
    await Object.assign(new Image(), { src: still })
      .decode()
      .catch(() => {})
  }

  private onPlayerValue(controller: VideoPlayerController, value: VideoPlayerValue): void {
    if (this.controller !== controller) return
    clearTimeout(this.endTimer)
    const { position, duration, errorDescription } = value
    if (errorDescription !== null || duration === null) {
      this.close()
      this.report('video_crop_init_error')
      return
    }
    this.position = position
    if (!this.isPlaying) return
    const length = this.cropInfo.reqDuration || Number.POSITIVE_INFINITY
    const end = Math.min((this.start + length) * 1000, duration)
    if (position < end) {
      // The player reports its position only twice a second, and the end may lie in between.
      this.endTimer = window.setTimeout(
        () => unawaited(controller.position(), 'asking for the position'),
        Math.max(10, end - position),
      )
      return
    }
    const start = this.start * 1000 < end ? this.start * 1000 : 0
    unawaited(this.startAgain(controller, start), 'playing a clip again')
  }

  private async startAgain(controller: VideoPlayerController, start: number): Promise<void> {
    await controller.seekTo(start)
    if (this.isPlaying && !controller.value.value.isPlaying) controller.play()
  }
}
