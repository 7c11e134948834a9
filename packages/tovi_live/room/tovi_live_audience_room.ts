import type { ToviLiveChannel } from '#packages/tovi_live/channel/tovi_live_channel.ts'
import type { LiveInfo } from '#packages/tovi_live/model/live_info.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** The live room of one author, from the audience's side. */
export class ToviLiveAudienceRoom {
  /** The id of the live that was entered last; empty before the first one. */
  private liveId = ''

  constructor(
    private readonly channel: ToviLiveChannel,
    readonly bizType: string,
    readonly authorId: string,
  ) {}

  async startPlay(): Promise<LiveInfo> {
    const info = await this.channel.startPlay(this.bizType, this.authorId)
    this.liveId = info.liveId ?? ''
    return info
  }

  stopPlay(): void {
    const { bizType, authorId, liveId } = this
    unawaited(this.channel.stopPlay(bizType, authorId, liveId), 'leaving a live room')
  }

  comment(text: string): Promise<void> {
    return this.channel.comment(this.bizType, this.authorId, this.liveId, text)
  }
}
