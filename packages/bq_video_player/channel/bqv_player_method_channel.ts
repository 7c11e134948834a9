/** The one channel to the phone's players, and which player's reports go where. */

import { BaseMethodChannel } from '#packages/bq_channel_manager/index.ts'
import { fromJson, type JsonText, toJson } from '#platform/channel_contract.ts'
import {
  type VideoPlayerReports,
  type VideoPlayerRequests,
  videoPlayerChannel,
} from '#platform/video_player.ts'

/** What is done with the reports on one player. */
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
  private readonly players = new Map<number, PlayerReports>()
  private readonly channel = new BaseMethodChannel(
    videoPlayerChannel,
    Object.fromEntries(reportNames.map((name) => [name, this.reportTo(name)])),
  )

  async call<Name extends keyof VideoPlayerRequests>(
    name: Name,
    request: Parameters<VideoPlayerRequests[Name]>[0],
  ): Promise<ReturnType<VideoPlayerRequests[Name]>> {
    const send = this.channel.host[name] as (text: JsonText<unknown>) => Promise<JsonText<never>>
    const reply = await send(toJson<unknown>(request))
    // Those that answer nothing answer no text either.
    return reply ? fromJson(reply) : (undefined as never)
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

/** Made with the first player, as it greets the host. */
export function playerMethodChannel(): PlayerMethodChannel {
  channel ??= new PlayerMethodChannel()
  return channel
}
