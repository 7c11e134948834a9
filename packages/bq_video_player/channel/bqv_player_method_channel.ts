/** The channel to the phone's players. It passes the reports on each player to its listener. */

import { BaseMethodChannel } from '#packages/bq_channel_manager/index.ts'
import { jsonBridgeToHost } from '#platform/bridge.ts'
import { fromJson, type JsonText } from '#platform/channel_contract.ts'
import {
  type VideoPlayerReports,
  type VideoPlayerRequests,
  videoPlayerChannel,
} from '#platform/video_player.ts'

/** The handlers for the reports on one player. */
export type PlayerReports = Partial<VideoPlayerReports>

type AnyReport = { readonly textureId: number }

const reportNames = [
  'onPrepared',
  'onLiveData',
  'onEvent',
  'onCompleted',
  'onVideoSizeChanged',
  'onInfo',
  'onError',
  'onVoiceComment',
  'onBufferingUpdate',
] as const satisfies readonly (keyof VideoPlayerReports)[]

class PlayerMethodChannel {
  readonly host = jsonBridgeToHost<VideoPlayerRequests>(videoPlayerChannel, {
    create: true,
    position: true,
    retry: true,
  })
  private readonly players = new Map<number, PlayerReports>()

  constructor() {
    new BaseMethodChannel(
      videoPlayerChannel,
      Object.fromEntries(reportNames.map((name) => [name, this.reportTo(name)])),
    )
  }

  /** Reports on a texture that nobody listens to are dropped. */
  listen(textureId: number, reports: PlayerReports): void {
    this.players.set(textureId, reports)
  }

  forget(textureId: number): void {
    this.players.delete(textureId)
  }

  private reportTo(name: keyof VideoPlayerReports) {
    return (text: JsonText<AnyReport>) => {
      const report = fromJson(text)
      const handle = this.players.get(report.textureId)?.[name]
      ;(handle as ((report: AnyReport) => void) | undefined)?.(report)
    }
  }
}

let channel: PlayerMethodChannel | undefined

/** Created with the first player, since the channel calls the host at once. */
export function playerMethodChannel(): PlayerMethodChannel {
  channel ??= new PlayerMethodChannel()
  return channel
}
