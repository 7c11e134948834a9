/** Plays one film of the phone's album and gives single pictures of it. All times are milliseconds. */

import type { Subscription } from 'rxjs'
import { PlayOnReturn } from '#packages/page_lifecycle/index.ts'
import { bridgeToHost } from '#platform/bridge.ts'
import { eventChannel } from '#platform/event_channel.ts'
import {
  type FramePlayerEvent,
  framePlayerChannel,
  framePlayerEvents,
} from '#platform/frame_player.ts'
import { Float64 } from '#platform/standard_codec.ts'
import type { Size } from '#proto/size.ts'
import { Notifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export interface VideoPlayerValue {
  /** Shows the picture; null until there is a player. */
  readonly textureId: number | null
  /** Null until the film can be played. */
  readonly duration: number | null
  /** In pixels. */
  readonly size: Size | null
  readonly position: number
  /** The parts that are loaded. */
  readonly buffered: readonly (readonly [start: number, end: number])[]
  readonly isPlaying: boolean
  readonly isBuffering: boolean
  /** Why the film cannot be played. The player ignores all further calls. */
  readonly errorDescription: string | null
}

const initialValue: VideoPlayerValue = {
  textureId: null,
  duration: null,
  size: null,
  position: 0,
  buffered: [],
  isPlaying: false,
  isBuffering: false,
  errorDescription: null,
}

const positionInterval = 500
const host = bridgeToHost(framePlayerChannel)
let greeting: Promise<void> | undefined

/** Plays until `dispose`, which its creator must call. */
export class VideoPlayerController {
  readonly value = new Notifier(initialValue)
  private readonly uri: string
  private isDisposed = false
  private events: Subscription | undefined
  private positionTimer: ReturnType<typeof setInterval> | undefined
  private leaveApp = () => {}
  private readonly onReturn = new PlayOnReturn(this)

  /** Takes a path of the phone. */
  constructor(path: string) {
    this.uri = `file://${path}`
  }

  /**
   * Resolves with true when the film can be played, with false where it cannot or is disposed of.
   */
  async initialize(): Promise<boolean> {
    this.leaveApp = this.onReturn.followApp()
    try {
      greeting ??= host.init()
      await greeting
      if (this.isDisposed) return false
      const { textureId } = await host.create({ uri: this.uri })
      if (this.isDisposed) {
        await host.dispose({ textureId })
        return false
      }
      this.change({ textureId })
      this.events = eventChannel(framePlayerEvents(textureId)).subscribe({
        next: (event) => this.hear(event),
        error: (error) => this.fail(error),
      })
    } catch (error) {
      greeting = undefined
      this.fail(error)
    }
    return new Promise((resolve) => {
      const check = () => {
        const { duration, errorDescription } = this.value.value
        if (duration === null && errorDescription === null && !this.isDisposed) return
        leave()
        resolve(duration !== null && !this.isDisposed)
      }
      const leave = this.value.listen(check)
      check()
    })
  }

  /** A call that comes before the film is ready, or while the app is hidden, takes effect later. */
  play(): void {
    if (this.onReturn.mustWait()) return
    this.change({ isPlaying: true })
    this.applyPlaying()
  }

  pause(): void {
    this.onReturn.cancel()
    this.change({ isPlaying: false })
    this.applyPlaying()
  }

  /** Resolves when the film is on its way there. */
  async seekTo(wanted: number): Promise<void> {
    const { textureId, duration } = this.value.value
    if (textureId === null || duration === null) return
    const position = Math.trunc(Math.max(0, Math.min(wanted, duration)))
    await host.seekTo({ textureId, location: position })
    this.change({ position })
  }

  /** Asks the phone, and tells it in the value, too. */
  async position(): Promise<number> {
    const { textureId, duration } = this.value.value
    if (textureId !== null && duration !== null) {
      this.change({ position: await host.position({ textureId }) })
    }
    return this.value.value.position
  }

  /** The current frame as an encoded image; null where there is none. */
  async dumpNextFrame(): Promise<Uint8Array | null> {
    const { textureId, duration } = this.value.value
    return textureId === null || duration === null ? null : host.dumpNextFrame({ textureId })
  }

  dispose(): void {
    if (this.isDisposed) return
    const { textureId } = this.value.value
    this.isDisposed = true
    this.leaveApp()
    this.events?.unsubscribe()
    clearInterval(this.positionTimer)
    this.value.value = { ...initialValue }
    if (textureId !== null) unawaited(host.dispose({ textureId }), 'releasing a player')
  }

  private change(changes: Partial<VideoPlayerValue>): void {
    if (!this.isDisposed) this.value.value = { ...this.value.value, ...changes }
  }

  private hear(report: FramePlayerEvent): void {
    switch (report.event) {
      case 'initialized': {
        const { textureId } = this.value.value
        const { duration, width = 0, height = 0 } = report
        this.change({ duration, size: { width, height } })
        if (textureId === null) return
        unawaited(host.setLooping({ textureId, looping: false }), 'preparing a film')
        unawaited(host.setVolume({ textureId, volume: new Float64(1) }), 'preparing a film')
        this.applyPlaying()
        break
      }
      case 'completed':
        clearInterval(this.positionTimer)
        this.change({ isPlaying: false, position: this.value.value.duration ?? 0 })
        break
      case 'bufferingUpdate':
        this.change({ buffered: report.values })
        break
      case 'bufferingStart':
      case 'bufferingEnd':
        this.change({ isBuffering: report.event === 'bufferingStart' })
        break
    }
  }

  private fail(error: unknown): void {
    clearInterval(this.positionTimer)
    const errorDescription = error instanceof Error ? error.message : String(error)
    this.change({ ...initialValue, textureId: this.value.value.textureId, errorDescription })
  }

  private applyPlaying(): void {
    const { textureId, duration, isPlaying } = this.value.value
    if (textureId === null || duration === null) return
    clearInterval(this.positionTimer)
    unawaited(isPlaying ? host.play({ textureId }) : host.pause({ textureId }), 'playing a film')
    if (!isPlaying) return
    this.positionTimer = setInterval(() => {
      unawaited(this.position(), 'asking for the position')
    }, positionInterval)
  }
}
