/**
 * Plays the visible part of a clip in a loop. While files are being made the player is released,
 * since a phone can decode only a few films at a time, and a still picture replaces it.
 */

import type { CropInfo } from '#app/pages/media/crop/crop_info.ts'
import { getThumbnail } from '#packages/plumo_video_thumbnail_plugin/index.ts'
import { VideoPlayerController, type VideoPlayerValue } from '#packages/tovi_player_plugin/index.ts'
import { files } from '#platform/files.ts'
import type { Size } from '#proto/size.ts'
import { Notifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export type CropPlayerEvent =
  'video_crop_init' | 'video_crop_init_success' | 'video_crop_init_error'

export interface Clip extends Size {
  /** Seconds. */
  readonly duration: number
  /** When its file was last changed, in milliseconds since 1970. */
  readonly modifiedAt: number
}

interface Shown {
  /** Undefined until the first frame has been drawn. */
  readonly clip: Clip | undefined
  readonly controller: VideoPlayerController | undefined
  /** The address of a still picture, which lies under the player. */
  readonly still: string | undefined
}

/** Milliseconds. Shorter parts are not played in a loop. */
const kShortestLoop = 300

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
  /** The position at which the player began. */
  private begin = 0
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
    this.isPlaying = true
    await this.startPlayer()
  }

  play(): void {
    this.isPlaying = true
    if (this.hasFailed) this.playFromStart()
    else this.controller?.play()
  }

  pause(): void {
    this.isPlaying = false
    this.controller?.pause()
  }

  /** Moves the beginning of the slot's part. */
  startAt(seconds: number): void {
    this.start = seconds
    this.position = seconds * 1000
    if (this.hasFailed) this.playFromStart()
    else if (this.controller) unawaited(this.controller.seekTo(this.position), 'seeking in a clip')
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

  private async startPlayer(): Promise<void> {
    if (this.isDisposed) return
    const controller = new VideoPlayerController(this.cropInfo.path)
    this.controller = controller
    this.report('video_crop_init')
    const [isReady, file] = await Promise.all([
      controller.initialize(),
      files.info(this.cropInfo.path).catch(() => null),
    ])
    if (this.controller !== controller) return controller.dispose()
    const { duration, size } = controller.value.value
    if (!isReady || !duration || !size) {
      this.close()
      return this.report('video_crop_init_error')
    }
    this.report('video_crop_init_success')
    const clip = { ...size, duration: duration / 1000, modifiedAt: file?.modifiedAt ?? 0 }
    this.begin = this.position
    controller.value.listen((value) => this.onPlayerValue(controller, clip, value))
    await controller.seekTo(this.begin)
    const { controller: failed } = this.shown.value
    // The new player may fail at once as well, and then has no picture.
    if (failed) await this.showStart(clip)
    if (this.controller !== controller) return controller.dispose()
    this.shown.value = { ...this.shown.value, clip, controller }
    failed?.dispose()
    if (this.isPlaying) controller.play()
  }

  /** Whether a damaged stretch of the clip has ended the player. */
  private get hasFailed(): boolean {
    return this.controller !== undefined && this.controller.value.value.errorDescription !== null
  }

  /** With a new player. The last picture of the failed one stays until then. */
  private playFromStart(): void {
    this.position = this.start * 1000
    unawaited(this.startPlayer(), 'playing a damaged clip')
  }

  /**
   * Plays the slot's part again that lies before a damaged stretch, or shows a picture where there
   * is no such part. The slot can have the rest, too: only players stop there.
   */
  private async onDamage(clip: Clip): Promise<void> {
    const { start, begin, position } = this
    const hasPart = begin !== start * 1000 || position - begin > kShortestLoop
    if (this.isPlaying && hasPart) this.playFromStart()
    else await this.showStart(clip)
  }

  /** Shows a still of the part's first frame, or of the last one before it that is intact. */
  private async showStart({ width, height }: Clip): Promise<void> {
    const { controller, start } = this
    const { path } = this.cropInfo
    const picture = await getThumbnail(path, start * 1000, width, height).catch(() => null)
    if (picture && this.controller === controller) await this.showStill(picture)
  }

  private close(): void {
    clearTimeout(this.endTimer)
    const { controller, shown } = this
    const { controller: visible } = shown.value
    shown.value = { ...shown.value, controller: undefined }
    this.controller = undefined
    controller?.dispose()
    visible?.dispose()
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

  private onPlayerValue(
    controller: VideoPlayerController,
    clip: Clip,
    { position, duration }: VideoPlayerValue,
  ): void {
    if (this.controller !== controller) return
    clearTimeout(this.endTimer)
    if (duration === null) {
      unawaited(this.onDamage(clip), 'playing around damage')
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
