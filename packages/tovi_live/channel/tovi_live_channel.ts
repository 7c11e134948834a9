/** The calls to the host's live rooms, with their answers read. */

import { BaseMethodChannel } from '#packages/bq_channel_manager/index.ts'
import {
  type LiveInfo,
  type LivePlaybackInfo,
  readLiveInfo,
  readLivePlaybackInfo,
} from '#packages/tovi_live/model/live_info.ts'
import { type LiveRoomMethods, type LiveRoomReports, liveRoomChannel } from '#platform/live_room.ts'
import { type JsonMap, mapOf } from '#toolkit/json_reader.ts'

/**
 * The host's values arrive as one tuple; spreading its type lets a listener take them as separate,
 * still typed parameters.
 */
type OnLiveEvent = (...event: Parameters<LiveRoomReports['onLiveEvent']>[0]) => void

export class ToviLiveChannel {
  private readonly channel: BaseMethodChannel<LiveRoomMethods, LiveRoomReports>

  /**
   * The property name `onLiveEvent` must stay as it is, since the host calls the handler by it.
   */
  constructor(onLiveEvent: OnLiveEvent) {
    this.channel = new BaseMethodChannel(liveRoomChannel, { onLiveEvent })
  }

  /**
   * The host takes its values by position, so the order in the list matters here and in the calls
   * below. Rejects if the host refuses or if its answer cannot be read.
   */
  async startPlay(bizType: string, authorId: string): Promise<LiveInfo> {
    return read(await this.channel.host.startPlay([bizType, authorId]), readLiveInfo)
  }

  async stopPlay(bizType: string, authorId: string, liveId: string): Promise<void> {
    await this.channel.host.stopPlay([bizType, authorId, liveId])
  }

  async comment(bizType: string, authorId: string, liveId: string, text: string): Promise<void> {
    await this.channel.host.comment([bizType, authorId, liveId, text])
  }

  async getPlaybackInfo(bizType: string, liveId: string): Promise<LivePlaybackInfo> {
    return read(await this.channel.host.getPlaybackInfo([bizType, liveId]), readLivePlaybackInfo)
  }
}

/**
 * Answers come as JSON text. A text that does not parse, or holds no object, throws here and so
 * rejects the promise of the calling method.
 */
const read = <Info>(answer: string, readInfo: (map: JsonMap) => Info): Info =>
  readInfo(mapOf(JSON.parse(answer)))
