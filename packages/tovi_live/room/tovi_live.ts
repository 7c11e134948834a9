import { ToviLiveChannel } from '#packages/tovi_live/channel/tovi_live_channel.ts'
import type { LivePlaybackInfo } from '#packages/tovi_live/model/live_info.ts'
import { ToviLiveAudienceRoom } from '#packages/tovi_live/room/tovi_live_audience_room.ts'
import { type LiveEvent, readLiveEvent } from '#packages/tovi_live/signal/live_event.ts'

export type ToviLiveEventListener = (event: LiveEvent) => void

/** Tells the host which of its apps asks. */
const bizType = 'mainApp'

/** The host's live rooms. */
export class ToviLive {
  private static made: ToviLive | undefined
  private readonly listeners = new Set<ToviLiveEventListener>()
  private readonly rooms = new Map<string, ToviLiveAudienceRoom>()
  private readonly channel = new ToviLiveChannel((...event) => this.onLiveEvent(...event))

  /** Created with the first lesson, since the channel calls the host at once. */
  static get instance(): ToviLive {
    ToviLive.made ??= new ToviLive()
    return ToviLive.made
  }

  addEventListener(listener: ToviLiveEventListener): void {
    this.listeners.add(listener)
  }

  removeEventListener(listener: ToviLiveEventListener): void {
    this.listeners.delete(listener)
  }

  /** Returns the same room for the same author. */
  getAudienceRoom(authorId: string): ToviLiveAudienceRoom {
    const room =
      this.rooms.get(authorId) ?? new ToviLiveAudienceRoom(this.channel, bizType, authorId)
    this.rooms.set(authorId, room)
    return room
  }

  getPlaybackInfo(liveId: string): Promise<LivePlaybackInfo> {
    return this.channel.getPlaybackInfo(bizType, liveId)
  }

  /** A report that cannot be read reaches no listener, and fails the host's call. */
  private onLiveEvent(...report: Parameters<typeof readLiveEvent>): void {
    const event = readLiveEvent(...report)
    if (!event) {
      console.log('ToviLive: The signals is null or empty')
      return
    }
    // A listener may remove itself or others.
    for (const listener of [...this.listeners]) listener(event)
  }
}
