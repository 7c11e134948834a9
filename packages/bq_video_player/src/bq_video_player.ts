/**
 * Plays one film or live stream with the phone's players. Where it breaks off or the network has
 * changed, a new player opens it there, and the old one keeps its last picture on the screen.
 */

import type { PlayerReports } from '#packages/bq_video_player/channel/bqv_player_method_channel.ts'
import {
  type BQVideoPlayerValue,
  initialPlayerValue,
} from '#packages/bq_video_player/src/bqv_player_defines.ts'
import { HostPlayer } from '#packages/bq_video_player/src/host_player.ts'
import {
  type PlayerSetting,
  settingCall,
  settingsOf,
} from '#packages/bq_video_player/src/player_settings.ts'
import { WhilePlaying } from '#packages/bq_video_player/src/while_playing.ts'
import { PlayOnReturn } from '#packages/page_lifecycle/index.ts'
import { connectionChanges, currentConnection } from '#platform/connectivity.ts'
import { deviceInfo } from '#platform/device_info.ts'
import { type CreatePlayerRequest, videoPlayerEvents } from '#platform/video_player.ts'
import { Notifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export type BQVPlayerType = 'Vod' | 'Live'

export interface Film {
  /** A web address, a manifest that names some, or a path of the phone. */
  readonly url: string
  /**
   * Finds a better address before the film is opened: on the phone, or in place of the one that has
   * failed, since many expire. Null where there is none.
   */
  readonly findUrl?: ((failed: string | null) => Promise<string | null>) | undefined
  readonly type?: BQVPlayerType | undefined
  /** The id of the film in the phone's records; its address by default. */
  readonly streamId?: string
}

/** The app's own error codes, beside those of the phone. */
const playerErrors = { noNetwork: '-210001', noPlayer: '-210002' } as const

const liveType = 1
/** How many failures in a row open a new player, before the next one is shown to the user. */
const reopenLimit = 3
/** After so many ticks without a stall, earlier failures no longer count. */
const steadyTicks = 20
/** After so many ticks a film that plays has a picture, also where the phone does not tell of it. */
const unseenTicks = 8
/** Milliseconds that a film waits for its network. */
const networkTimeout = 5000

const requestFor = ({ type, streamId }: Film, url: string): CreatePlayerRequest => ({
  type: type === 'Live' ? liveType : 0,
  url,
  streamId: streamId ?? url,
  streamHost: null,
  headerJsonString: null,
  config: null,
  enterType: 0,
  clickTime: null,
})

export class BQVideoPlayer {
  readonly value = new Notifier(initialPlayerValue)
  /** The player that gets the calls. */
  private active: HostPlayer | null = null
  /** The player whose picture the views show: the previous one until `active` has a picture. */
  private shown: HostPlayer | null = null
  private url: string
  /** The address that has failed last; null after one that has not. */
  private failedUrl: string | null = null
  private reopened = 0
  private ticksSinceStall = 0
  /** Set while a live stream is paused: to play on, it is joined again at its current moment. */
  private isStale = false
  private readonly onReturn = new PlayOnReturn(this)
  private readonly whilePlaying = new WhilePlaying(() => {
    this.forgetOldFailures()
    unawaited(this.updatePosition(), 'asking for the position')
  })
  private leaveSurroundings = () => {}

  constructor(readonly film: Film) {
    this.url = film.url
  }

  /** Also true before `open`. */
  get isClosed(): boolean {
    return this.active === null
  }

  /** Milliseconds for which it has played since the last `replay`. */
  get playedDuration(): number {
    return this.whilePlaying.duration
  }

  /** Resolves when the film is prepared, has failed for good or has been closed. */
  async open(): Promise<void> {
    if (this.isClosed) {
      const leaveApp = this.onReturn.followApp()
      const network = connectionChanges.subscribe((connection) => {
        if (connection === 'none' || !this.needsNetwork) return
        unawaited(this.reopen(), 'opening a film on another network')
      })
      this.leaveSurroundings = () => {
        leaveApp()
        network.unsubscribe()
      }
      unawaited(this.start(), 'opening a film')
    }
    await new Promise<void>((resolve) => {
      const check = () => {
        const { duration, errorCode } = this.value.value
        if (duration === null && errorCode === null && !this.isClosed) return
        leave()
        resolve()
      }
      const leave = this.value.listen(check)
      check()
    })
  }

  /**
   * May be called before the film is prepared. A film that has failed is tried again. While the app
   * is hidden, the film waits for its return.
   */
  play(): void {
    if (this.onReturn.mustWait()) return
    const { isPlaying, isCompleted, errorCode } = this.value.value
    if (isPlaying && errorCode === null) return
    // Not every phone begins anew by itself.
    if (isCompleted) this.seekTo(0)
    this.change({ isPlaying: true, isPaused: false })
    if (errorCode !== null) unawaited(this.retry(), 'trying a film again')
    else if (this.isStale) this.refresh()
    else this.apply('playing')
  }

  pause(): void {
    this.onReturn.cancel()
    if (!this.value.value.isPlaying) return
    this.isStale = this.isLive
    this.change({ isPlaying: false, isPaused: true })
    this.apply('playing')
  }

  /** Plays from the start and counts its time anew. */
  replay(): void {
    this.whilePlaying.countAnew()
    this.seekTo(0)
    this.play()
  }

  /** Milliseconds. */
  seekTo(position: number): void {
    const end = this.value.value.duration ?? Number.POSITIVE_INFINITY
    const place = Math.trunc(Math.max(0, Math.min(position, end)))
    this.change({ position: place, isCompleted: false })
    this.apply('position')
  }

  /** From 0 to 1. */
  setVolume(leftVolume: number, rightVolume = leftVolume): void {
    this.change({ leftVolume, rightVolume })
    this.apply('volume')
  }

  setSpeed(speed: number): void {
    this.change({ speed })
    this.apply('speed')
  }

  setShouldLoop(isLooping: boolean): void {
    this.change({ isLooping })
    this.apply('looping')
  }

  /** Asks the phone where the film is. */
  async updatePosition(): Promise<void> {
    const player = this.active
    if (this.isLive || player?.state !== 'prepared') return
    const { position } = this.value.value
    const answer = await player.call('position', {})
    const { isPlaying, position: current } = this.value.value
    // After a seek meanwhile the answer is out of date.
    if (!answer || player !== this.active || position !== current) return
    this.change({ position: answer.position })
    // On a slow phone, the first picture comes long after the sound.
    if (player.hasPicture || !isPlaying || answer.position <= position) return
    player.unseenTicks += 1
    if (player.unseenTicks === unseenTicks) this.showPicture(player)
  }

  /** Gives the phone's players back; `open` may follow. */
  close(): void {
    const players = new Set([this.active, this.shown])
    this.active = null
    this.shown = null
    this.leaveSurroundings()
    this.whilePlaying.end()
    for (const player of players) player?.dispose()
    this.isStale = false
    this.onReturn.cancel()
    this.value.value = { ...initialPlayerValue }
  }

  private get isLive(): boolean {
    return this.film.type === 'Live'
  }

  private get needsNetwork(): boolean {
    return !/^(\/|file:)/i.test(this.url)
  }

  /** Films of the phone play without a network. */
  private async isOffline(): Promise<boolean> {
    return this.needsNetwork && (await currentConnection().catch(() => null)) === 'none'
  }

  private change(changes: Partial<BQVideoPlayerValue>): void {
    this.value.value = { ...this.value.value, ...changes }
  }

  private async start(): Promise<void> {
    const player = new HostPlayer()
    this.active = player
    try {
      const url = await this.film.findUrl?.(this.failedUrl)
      if (player !== this.active) return
      if (url) this.url = url
      if (await this.isOffline()) {
        this.giveUp(player, playerErrors.noNetwork)
        return
      }
      if (player !== this.active) return
      await player.create(requestFor(this.film, this.url), this.reportsOf(player))
      if (player !== this.active) return
      if (!this.shown) this.show(player)
      await player.call('prepare', {})
    } catch (error) {
      console.warn('BQVideoPlayer: the phone gives no player', error)
      this.giveUp(player, playerErrors.noPlayer)
    }
  }

  private reportsOf(player: HostPlayer): PlayerReports {
    return {
      onPrepared: ({ duration, width, height }) => {
        player.state = 'prepared'
        this.failedUrl = null
        const position = Math.min(this.value.value.position, duration)
        this.change({ duration, position, size: { width, height }, errorCode: null })
        for (const setting of settingsOf(this.isLive)) this.apply(setting)
      },
      onEvent: ({ what }) => {
        if (what === videoPlayerEvents.bufferingStart) this.change({ isBuffering: true })
        if (what === videoPlayerEvents.bufferingEnd || what === videoPlayerEvents.liveTypeChanged) {
          this.change({ isBuffering: false })
        }
        // A new player opens the film at the old one's position, and one that tries again goes back
        // there, so their first picture comes after a seek.
        const isFirst =
          what === videoPlayerEvents.firstVideoRenderingStartAfterSeek ||
          (what === videoPlayerEvents.firstVideoRenderingStart && player === this.shown)
        if (isFirst && !player.hasPicture) this.showPicture(player)
      },
      onCompleted: () => {
        if (player.state === 'failed') return
        this.whilePlaying.end()
        const { duration, position } = this.value.value
        this.change({ isPlaying: false, isCompleted: true, position: duration || position })
      },
      onVideoSizeChanged: (size) => this.change({ size }),
      onBufferingUpdate: ({ bufferedPosition }) => {
        this.change({ buffered: bufferedPosition * 1000 })
      },
      onError: ({ code, message }) => {
        console.warn(`BQVideoPlayer: error ${code}, ${message}`)
        unawaited(this.recover(player, code), 'opening a film that broke off')
      },
    }
  }

  private showPicture(player: HostPlayer): void {
    player.hasPicture = true
    this.show(player, { isRendered: true, isBuffering: false })
  }

  private show(player: HostPlayer, changes: Partial<BQVideoPlayerValue> = {}): void {
    const before = this.shown
    this.shown = player
    this.change({ ...changes, textureId: player.textureId })
    if (before !== player) before?.dispose()
  }

  private forgetOldFailures(): void {
    const { isRendered, isBuffering } = this.value.value
    const isSteady = this.active === this.shown && isRendered && !isBuffering
    this.ticksSinceStall = isSteady ? this.ticksSinceStall + 1 : 0
    if (this.ticksSinceStall >= steadyTicks) this.reopened = 0
  }

  private async recover(player: HostPlayer, code: string): Promise<void> {
    player.state = 'failed'
    this.ticksSinceStall = 0
    this.whilePlaying.end()
    const isOffline = await this.isOffline()
    if (player !== this.active) return
    if (isOffline) {
      // When the network is back before that, another player takes over.
      setTimeout(() => this.giveUp(player, code), networkTimeout)
    } else if (this.reopened < reopenLimit) {
      this.failedUrl = this.url
      this.reopened += 1
      await this.reopen()
    } else {
      this.giveUp(player, code)
    }
  }

  private giveUp(player: HostPlayer, errorCode: string): void {
    if (player !== this.active) return
    player.state = 'failed'
    this.whilePlaying.end()
    this.change({ errorCode, isBuffering: false })
  }

  private async retry(): Promise<void> {
    const player = this.active
    this.failedUrl = this.url
    this.change({ errorCode: null, isBuffering: true })
    // The phone would try the same address again.
    const answer = this.film.findUrl ? undefined : await player?.call('retry', {})
    if (player !== this.active) return
    if (answer?.result && player) {
      player.state = 'loading'
      player.hasPicture = false
      player.unseenTicks = 0
    } else await this.reopen()
  }

  private async reopen(): Promise<void> {
    const before = this.active
    if (!before) return
    await this.updatePosition().catch(() => {}) // then it goes on where it was last seen
    if (before !== this.active) return
    this.whilePlaying.end()
    // An iPhone lets a live stream go before it opens it again.
    const isLetGo = this.isLive && deviceInfo().platform === 'ios'
    const keepsPicture = this.value.value.isRendered && !isLetGo
    if (keepsPicture && before === this.shown) before.freeze()
    else before.dispose()
    if (!keepsPicture) {
      this.shown?.dispose()
      this.shown = null
    }
    this.change({ errorCode: null, isBuffering: this.value.value.isPlaying })
    await this.start()
  }

  /** The phone plays the stream by itself then, and need not report that it is prepared again. */
  private refresh(): void {
    this.isStale = false
    const player = this.active
    if (player?.state !== 'prepared') return
    this.whilePlaying.begin()
    const request = { type: liveType, url: this.film.url, headerJsonString: '' }
    unawaited(player.call('refresh', request), 'joining a live stream again')
  }

  /** Before the film is prepared nothing is sent: all settings follow then. */
  private apply(setting: PlayerSetting): void {
    const player = this.active
    if (player?.state !== 'prepared' || !settingsOf(this.isLive).includes(setting)) return
    const [name, values] = settingCall(setting, this.value.value)
    unawaited(player.call(name, values), `"${name}" of a film`)
    if (name === 'play') this.whilePlaying.begin()
    if (name === 'pause') this.whilePlaying.end()
  }
}
