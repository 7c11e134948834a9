/** The settings of a player, which are sent when a film begins and when one of them changes. */

import type { BQVideoPlayerValue } from '#packages/bq_video_player/src/bqv_player_defines.ts'
import type { CallValues, PlayerCall } from '#packages/bq_video_player/src/host_player.ts'

type SettingCall = {
  [Name in PlayerCall]: readonly [name: Name, values: CallValues<Name>]
}[PlayerCall]

const calls = {
  position: ({ position }: BQVideoPlayerValue) => ['seekTo', { location: position }],
  looping: ({ isLooping }: BQVideoPlayerValue) => ['setShouldLoop', { loop: isLooping }],
  volume: ({ leftVolume, rightVolume }: BQVideoPlayerValue) => [
    'setVolume',
    { left: leftVolume, right: rightVolume },
  ],
  playing: ({ isPlaying }: BQVideoPlayerValue) => [isPlaying ? 'play' : 'pause', {}],
  speed: ({ speed }: BQVideoPlayerValue) => ['playbackRate', { rate: speed }],
} as const satisfies Record<string, (value: BQVideoPlayerValue) => SettingCall>

export type PlayerSetting = keyof typeof calls

/** In the order in which the phone wants them. A live stream has neither places nor an end. */
export const settingsOf = (isLive: boolean): readonly PlayerSetting[] =>
  isLive ? ['volume', 'playing', 'speed'] : ['position', 'looping', 'volume', 'playing', 'speed']

export const settingCall = (setting: PlayerSetting, value: BQVideoPlayerValue): SettingCall =>
  calls[setting](value)
