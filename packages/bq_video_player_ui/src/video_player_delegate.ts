/** Holds the player for the views of one film, from the first play to the stop. */

import {
  type BQVideoPlayer,
  type BQVideoPlayerValue,
  initialPlayerValue,
} from '#packages/bq_video_player/index.ts'
import * as VideoPlayerPool from '#packages/bq_video_player_ui/src/video_player_pool.ts'
import { Notifier } from '#toolkit/notifier.ts'

export interface PlayOptions {
  /** Undefined leaves the setting as it is. */
  readonly loop?: boolean | undefined
  readonly playFromStart?: boolean
}

/**
 * The position of the still for films without a cover, in milliseconds: many films begin in black.
 */
const stillPosition = 100

export class VideoPlayerDelegate {
  /** The player's value; the initial value without a player. */
  readonly value = new Notifier<BQVideoPlayerValue>(initialPlayerValue)
  /** Whether the film played until `interrupt`, and has not been paused since. */
  readonly isInterrupted = new Notifier(false)
  private player: BQVideoPlayer | null = null
  private leavePlayer = () => {}
  private loop = false
  private speed = 1

  constructor(readonly film: VideoPlayerPool.ShownFilm) {}

  get isHeld(): boolean {
    return this.player !== null
  }

  /** Milliseconds for which the film has played. */
  get playedDuration(): number {
    return this.player?.playedDuration ?? 0
  }

  playVideo({ loop = this.loop, playFromStart = false }: PlayOptions = {}): void {
    this.loop = loop
    const player = this.hold()
    // A film that is there already keeps its picture.
    if (playFromStart && player.value.value.position > 0) player.seekTo(0)
    player.play()
  }

  pauseVideo(): void {
    this.isInterrupted.value = false
    this.player?.pause()
  }

  /** For a page that is covered or left: pauses the film until `resume`. */
  interrupt(): void {
    this.isInterrupted.value ||= this.value.value.isPlaying
    this.player?.pause()
  }

  /** Plays on, unless the film did not play before or has been paused meanwhile. */
  resume(): void {
    if (this.isInterrupted.value) this.playVideo()
    this.isInterrupted.value = false
  }

  /** One that has failed is tried again. */
  playOrPause(): void {
    const { isPlaying, errorCode } = this.value.value
    if (isPlaying && errorCode === null) this.pauseVideo()
    else this.playVideo()
  }

  replay(): void {
    this.player?.replay()
  }

  /** Milliseconds. */
  seekTo(position: number): void {
    this.player?.seekTo(position)
  }

  setLoop(loop: boolean): void {
    this.loop = loop
  }

  setSpeed(speed: number): void {
    this.speed = speed
    this.player?.setSpeed(speed)
  }

  /** Opens the film, so that it plays at once when it is wanted. */
  prepareVideo(): void {
    if (!this.player) VideoPlayerPool.prepare(this.film)
  }

  /** Shows a picture of the film, which does not play. */
  showStill(): void {
    if (!this.player) this.hold().seekTo(stillPosition)
  }

  /** The player stays open for a while. */
  stopVideo(): void {
    this.letGo()
    VideoPlayerPool.giveBack(this.film, this)
  }

  /** Closes the player, too, unless another view holds it. */
  dispose(): void {
    this.letGo()
    VideoPlayerPool.release(this.film, this)
  }

  private hold(): BQVideoPlayer {
    if (this.player) return this.player
    const player = VideoPlayerPool.take(this.film, this)
    player.setVolume(1)
    player.setSpeed(this.speed)
    this.player = player
    this.leavePlayer = player.value.listen((value) => this.onPlayerValue(value))
    this.onPlayerValue(player.value.value)
    return player
  }

  private onPlayerValue(value: BQVideoPlayerValue): void {
    this.value.value = value
    if (value.isCompleted && this.loop) this.player?.replay()
  }

  private letGo(): void {
    this.leavePlayer()
    this.player?.pause()
    this.player = null
    this.value.value = initialPlayerValue
  }
}
