/** Plays music and sound effects through the host. */

import { Subject } from 'rxjs'
import { audioPlayerChannel } from '#platform/audio_player.ts'
import { bridgeToHost, serveHostCalls } from '#platform/bridge.ts'
import { Float64 } from '#platform/standard_codec.ts'
import { Notifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export type AudioPlayerState = 'STOPPED' | 'PLAYING' | 'PAUSED' | 'COMPLETED'

const host = bridgeToHost(audioPlayerChannel)
const players = new Map<string, AudioPlayer>()

serveHostCalls(audioPlayerChannel, {
  'audio.onNotificationPlayerStateChanged'({ playerId, value }) {
    setState(playerId, value ? 'PLAYING' : 'PAUSED')
  },
  'audio.onDuration'({ playerId, value }) {
    players.get(playerId)?.duration.next(value)
  },
  'audio.onCurrentPosition'({ playerId, value }) {
    players.get(playerId)?.position.next(value)
  },
  'audio.onComplete'({ playerId }) {
    setState(playerId, 'COMPLETED')
  },
  'audio.onError'({ playerId, value }) {
    setState(playerId, 'STOPPED')
    players.get(playerId)?.errors.next(value)
  },
})

function setState(playerId: string, state: AudioPlayerState): void {
  const player = players.get(playerId)
  if (player) player.state.value = state
}

/** One player of the host. It plays until it is disposed of. */
export class AudioPlayer {
  /** Null until something has happened. */
  readonly state = new Notifier<AudioPlayerState | null>(null)
  /** Milliseconds, like the position. */
  readonly duration = new Subject<number>()
  readonly position = new Subject<number>()
  readonly errors = new Subject<string>()
  private readonly playerId = crypto.randomUUID()
  /** The arguments that every call has. */
  private readonly call = { playerId: this.playerId, mode: 'PlayerMode.MEDIA_PLAYER' } as const

  constructor() {
    players.set(this.playerId, this)
  }

  /** Plays a web address, or the path of a file that is on the phone. */
  async play(url: string, { isLocal = false } = {}): Promise<void> {
    const reply = await host.play({
      ...this.call,
      url,
      isLocal,
      volume: new Float64(1),
      position: null,
      respectSilence: false,
      stayAwake: false,
      recordingActive: false,
    })
    if (reply === 1) setState(this.playerId, 'PLAYING')
  }

  async stop(): Promise<void> {
    if ((await host.stop(this.call)) === 1) setState(this.playerId, 'STOPPED')
  }

  /** Repeats what plays until it is stopped. */
  async loop(): Promise<void> {
    await host.setReleaseMode({ ...this.call, releaseMode: 'ReleaseMode.LOOP' })
  }

  dispose(): void {
    unawaited(this.stop(), 'stopping a player')
    players.delete(this.playerId)
    for (const stream of [this.duration, this.position, this.errors]) stream.complete()
  }
}
