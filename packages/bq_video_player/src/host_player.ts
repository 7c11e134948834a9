/** One player of the phone, with a texture of its own, from its making to its end. */

import {
  type PlayerReports,
  playerMethodChannel,
} from '#packages/bq_video_player/channel/bqv_player_method_channel.ts'
import type { CreatePlayerRequest, VideoPlayerRequests } from '#platform/video_player.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** The calls of an existing player. */
export type PlayerCall = Exclude<keyof VideoPlayerRequests, 'create' | 'dispose'>
export type CallValues<Name extends PlayerCall> = Omit<
  Parameters<VideoPlayerRequests[Name]>[0],
  'textureId'
>

export class HostPlayer {
  state: 'loading' | 'prepared' | 'failed' = 'loading'
  textureId: number | null = null
  /** Whether a picture has come since the film was opened, or tried again. */
  hasPicture = false
  /** The ticks for which the film has moved on without a picture. */
  unseenTicks = 0
  private isDisposed = false

  async create(film: CreatePlayerRequest, reports: PlayerReports): Promise<void> {
    const { textureId } = await playerMethodChannel().host.create(film)
    this.textureId = textureId
    if (this.isDisposed) this.release(textureId)
    else playerMethodChannel().listen(textureId, reports)
  }

  /** Answers nothing where the player is not there yet, or no longer. */
  async call<Name extends PlayerCall>(
    name: Name,
    values: CallValues<Name>,
  ): Promise<ReturnType<VideoPlayerRequests[Name]> | undefined> {
    const { textureId, isDisposed } = this
    if (textureId === null || isDisposed) return undefined
    const request = { textureId, ...values } as unknown
    return playerMethodChannel().host[name](request as Parameters<VideoPlayerRequests[Name]>[0])
  }

  /** Stops the player, which still shows its last picture. */
  freeze(): void {
    if (this.textureId !== null) playerMethodChannel().forget(this.textureId)
    unawaited(this.call('pause', {}), 'stopping a player')
  }

  /** Also disposes of a player that the phone is still creating. */
  dispose(): void {
    if (this.isDisposed) return
    this.isDisposed = true
    if (this.textureId !== null) this.release(this.textureId)
  }

  private release(textureId: number): void {
    playerMethodChannel().forget(textureId)
    unawaited(playerMethodChannel().host.dispose({ textureId }), 'releasing a player')
  }
}
