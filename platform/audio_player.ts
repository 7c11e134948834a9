/** The phone's players for music and sound effects. The app makes up the id of each player. */

import { methodContract } from '#platform/channel_contract.ts'
import type { Float64 } from '#platform/standard_codec.ts'

interface AudioPlayerCall {
  readonly playerId: string
  readonly mode: 'PlayerMode.MEDIA_PLAYER'
}

export interface AudioPlayerMethods {
  /** Plays a web address, or the path of a file of the phone. Answers 1 where it worked. */
  play(
    call: AudioPlayerCall & {
      readonly url: string
      readonly isLocal: boolean
      /** From 0 to 1. */
      readonly volume: Float64
      readonly position: null
      readonly respectSilence: boolean
      readonly stayAwake: boolean
      readonly recordingActive: boolean
    },
  ): number
  stop(call: AudioPlayerCall): number
  setReleaseMode(call: AudioPlayerCall & { readonly releaseMode: 'ReleaseMode.LOOP' }): number
}

interface AudioPlayerReport<Value> {
  readonly playerId: string
  readonly value: Value
}

export interface AudioPlayerReports {
  /** Whether it plays now; the phone itself may pause it. */
  'audio.onNotificationPlayerStateChanged'(report: AudioPlayerReport<boolean>): void
  /** Milliseconds, like the position. */
  'audio.onDuration'(report: AudioPlayerReport<number>): void
  'audio.onCurrentPosition'(report: AudioPlayerReport<number>): void
  'audio.onComplete'(report: AudioPlayerReport<null>): void
  'audio.onError'(report: AudioPlayerReport<string>): void
}

export const audioPlayerChannel = methodContract<AudioPlayerMethods, AudioPlayerReports>(
  'plumo_audio_player',
)
