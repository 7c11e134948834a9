/** Controls a player view from its page. It serves one view at a time and outlives its players. */

import { initialPlayerValue } from '#packages/bq_video_player/index.ts'
import type {
  PlayOptions,
  VideoPlayerDelegate,
} from '#packages/bq_video_player_ui/src/video_player_delegate.ts'
import { Notifier } from '#toolkit/notifier.ts'

export interface ControllerOptions {
  /** Plays as soon as the view is there. */
  readonly autoStart?: boolean
  readonly loop?: boolean
  /** Opens the film ahead of playing. */
  readonly needPrepareVideo?: boolean
  /**
   * Whether a film stays paused if the user had paused the one before: for a view that unmounts and
   * comes back with the same film.
   */
  readonly keepsPause?: boolean
}

export class BQVideoPlayerUIController {
  readonly playingNotifier = new Notifier(false)
  /** The film plays, and its first picture has come. */
  readonly viewingNotifier = new Notifier(false)
  /** The player has given up; playing tries again. */
  readonly failedNotifier = new Notifier(false)
  /** Rotates the film to landscape. Making room for it is the page's part. */
  readonly fullScreenNotifier = new Notifier(false)
  readonly speedNotifier = new Notifier(1)
  /** Whether the user had paused the film when its view unmounted. For the player view alone. */
  wasPaused = false
  private delegate: VideoPlayerDelegate | null = null
  private leaveDelegate = () => {}

  constructor(readonly options: ControllerOptions = {}) {}

  startVideo(options?: PlayOptions): void {
    this.delegate?.playVideo(options)
  }

  pauseVideo(): void {
    this.delegate?.pauseVideo()
  }

  stopVideo({ resetPosition = false } = {}): void {
    if (resetPosition) this.delegate?.seekTo(0)
    this.delegate?.stopVideo()
  }

  /** Holds for all films that the view shows. */
  setSpeed(speed: number): void {
    this.speedNotifier.value = speed
    this.delegate?.setSpeed(speed)
  }

  /** Milliseconds. */
  get progress(): number {
    return this.value.position
  }

  /** Milliseconds; 0 until it is known. */
  get duration(): number {
    return this.value.duration ?? 0
  }

  /** Milliseconds for which the film has played. */
  get stPlayedDurationMs(): number {
    return this.delegate?.playedDuration ?? 0
  }

  get isCompleted(): boolean {
    return this.value.isCompleted
  }

  get isRendered(): boolean {
    return this.value.isRendered
  }

  /** For the player view alone. */
  attach(delegate: VideoPlayerDelegate): void {
    if (delegate === this.delegate) return
    this.leaveDelegate()
    this.delegate = delegate
    delegate.setSpeed(this.speedNotifier.value)
    delegate.setLoop(this.options.loop ?? false)
    const onValue = () => {
      const { isPlaying, isRendered, errorCode } = delegate.value.value
      this.playingNotifier.value = isPlaying
      this.viewingNotifier.value = isPlaying && isRendered
      this.failedNotifier.value = errorCode !== null
    }
    this.leaveDelegate = delegate.value.listen(onValue)
    onValue()
  }

  private get value() {
    return this.delegate?.value.value ?? initialPlayerValue
  }
}
