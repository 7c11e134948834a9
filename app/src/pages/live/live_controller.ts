/** Connects a live lesson to the host: enters and leaves its room, and subscribes to its events. */

import {
  type LiveInfo,
  type LivePlaybackInfo,
  ToviLive,
  type ToviLiveAudienceRoom,
  type ToviLiveEventListener,
} from '#packages/tovi_live/index.ts'
import { liveRoomErrors } from '#platform/live_room.ts'
import { PlatformException } from '#platform/standard_codec.ts'
import { withTimeout } from '#toolkit/with_timeout.ts'

/** The time-out for the host's answers, in milliseconds. */
const answerTimeout = 20_000

export class LiveController {
  static readonly instance = new LiveController()

  private audienceRoom: ToviLiveAudienceRoom | null = null
  private readonly listeners = new Set<ToviLiveEventListener>()

  /** Must be called before the listeners are added, and again when the lesson has another author. */
  init(authorId: string): void {
    const room = ToviLive.instance.getAudienceRoom(authorId)
    // What happens in the room of the former author would be taken for news of the lesson.
    if (room !== this.audienceRoom) this.audienceRoom?.stopPlay()
    this.audienceRoom = room
  }

  addEventListener(listener: ToviLiveEventListener): void {
    if (!this.audienceRoom) return
    this.listeners.add(listener)
    ToviLive.instance.addEventListener(listener)
  }

  /** Enters the room. */
  async fetchLiveInfo(): Promise<LiveInfo> {
    const room = this.room()
    const entering = room.startPlay()
    const leaveUnwanted = () => {
      if (this.audienceRoom !== room) room.stopPlay()
    }
    // After a time-out the host may still enter the room, and has to leave it again.
    entering.then(leaveUnwanted, () => {})
    return withTimeout(entering, answerTimeout)
  }

  fetchPlaybackInfo(liveId: string): Promise<LivePlaybackInfo> {
    return withTimeout(ToviLive.instance.getPlaybackInfo(liveId), answerTimeout)
  }

  /** Resolves with a text for the user, empty after success. */
  async comment(text: string): Promise<string> {
    try {
      await withTimeout(this.room().comment(text), answerTimeout)
      return ''
    } catch (error) {
      return refusalOf(error) ?? '网络异常，信息发送失败'
    }
  }

  release(): void {
    for (const listener of this.listeners) ToviLive.instance.removeEventListener(listener)
    this.listeners.clear()
    this.audienceRoom?.stopPlay()
    this.audienceRoom = null
  }

  private room(): ToviLiveAudienceRoom {
    if (!this.audienceRoom) throw new Error('the lesson has no live room')
    return this.audienceRoom
  }
}

/** What the server says to a comment that it refuses, such as one that is too long. */
function refusalOf(error: unknown): string | null {
  if (!(error instanceof PlatformException)) return null
  const { code, message } = error
  const isOwnCode = /^\d+$/.test(code) && !Object.values<string>(liveRoomErrors).includes(code)
  return isOwnCode && message !== code ? message : null
}
