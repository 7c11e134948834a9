/** Plays music and sound effects through the host. */

import { BehaviorSubject, Subject } from 'rxjs'
import { MethodChannel } from '#platform/method_channel.ts'
import { type CodecValue, Float64 } from '#platform/standard_codec.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export type AudioPlayerState = 'STOPPED' | 'PLAYING' | 'PAUSED' | 'COMPLETED'

const channel = new MethodChannel('plumo_audio_player')
const players = new Map<string, AudioPlayer>()

channel.setMethodCallHandler(({ method, arguments: report }) => {
  const { playerId, value } = report as { playerId: string; value: unknown }
  const player = players.get(playerId)
  switch (method) {
    case 'audio.onNotificationPlayerStateChanged':
      player?.state.next(value ? 'PLAYING' : 'PAUSED')
      break
    case 'audio.onDuration':
      player?.duration.next(value as number)
      break
    case 'audio.onCurrentPosition':
      player?.position.next(value as number)
      break
    case 'audio.onComplete':
      player?.state.next('COMPLETED')
      break
    case 'audio.onError':
      player?.state.next('STOPPED')
      player?.errors.next(value as string)
      break
  }
})

/** One player of the host. Whoever makes it disposes it, or it plays on. */
export class AudioPlayer {
  /** Null until something has happened. */
  readonly state = new BehaviorSubject<AudioPlayerState | null>(null)
  /** Milliseconds, like the position. */
  readonly duration = new Subject<number>()
  readonly position = new Subject<number>()
  readonly errors = new Subject<string>()
  private readonly playerId = crypto.randomUUID()

  constructor() {
    players.set(this.playerId, this)
  }

  /** Plays a web address, or the path of a file that is on the phone. */
  async play(url: string, { isLocal = false } = {}): Promise<void> {
    const reply = await this.invoke('play', {
      url,
      isLocal,
      volume: new Float64(1),
      position: null,
      respectSilence: false,
      stayAwake: false,
      recordingActive: false,
    })
    if (reply === 1) this.state.next('PLAYING')
  }

  async stop(): Promise<void> {
    if ((await this.invoke('stop')) === 1) this.state.next('STOPPED')
  }

  /** Repeats what plays until it is stopped. */
  async loop(): Promise<void> {
    await this.invoke('setReleaseMode', { releaseMode: 'ReleaseMode.LOOP' })
  }

  dispose(): void {
    unawaited(this.stop(), 'stopping a player')
    players.delete(this.playerId)
    for (const stream of [this.state, this.duration, this.position, this.errors]) stream.complete()
  }

  private invoke(method: string, values: Record<string, CodecValue> = {}): Promise<unknown> {
    const { playerId } = this
    return channel.invokeMethod(method, { ...values, playerId, mode: 'PlayerMode.MEDIA_PLAYER' })
  }
}
