/**
 * The phone's live rooms. Each teacher has one: a picture that all viewers see at the same moment,
 * and what they say to each other.
 */

import { type JsonText, methodContract } from '#platform/channel_contract.ts'

export interface LiveRoomMethods {
  /**
   * Enters the room of an author. What happens there is reported from then on. How a host enters
   * a lesson of the sample server stands in `host/device/native/room_session.ts`; the server's
   * address and the signature of the calls stand in `live_client.ts` beside it.
   */
  startPlay(room: readonly [bizType: string, authorId: string]): JsonText<LiveInfoRecord>
  /** Leaves the room, also one that is still being entered. */
  stopPlay(room: readonly [bizType: string, authorId: string, liveId: string]): void
  /** The room reports it to all viewers, also to its author. */
  comment(comment: readonly [bizType: string, authorId: string, liveId: string, text: string]): void
  /** Where the recording of a live that is over can be played. */
  getPlaybackInfo(live: readonly [bizType: string, liveId: string]): JsonText<PlaybackInfoRecord>
}

export interface LiveRoomReports {
  /**
   * An "ACTION" brings a list of objects: "COMMENT", "ENTER_ROOM". A "STATUS" brings a single one:
   * - "NEW_LIVE_OPEN", "LIVE_RES_CHANGED": the app enters the room again.
   * - "LIVE_CLOSED", "LIVE_BANNED": the lesson is over.
   * - "LIVE_LINK_ERROR": the room is out of reach.
   * - "LIVE_ALL_TICKET_INVALID": the user has entered on another phone. The host has left the room,
   *   and the app enters again only when the user asks.
   *
   * Their fields stand in `packages/tovi_live/signal/live_signals.ts`.
   */
  onLiveEvent(
    event: readonly [bizType: string, kind: string, signalType: string, json: string],
  ): void
}

export const liveRoomChannel = methodContract<LiveRoomMethods, LiveRoomReports>(
  'com.tovi.middleware.tovi_live',
)

/**
 * The codes with which the calls fail. Any other number is the server's own, and the message its text
 * for the user.
 */
export const liveRoomErrors = {
  notLoggedIn: '401',
  /** Nothing is on in this room. */
  noSuchRoom: '129004',
  /** The server cannot be reached. */
  noConnection: '-1',
} as const

export interface LiveInfoRecord {
  readonly live_id: string
  readonly caption: string
  /** What the player takes as its address. */
  readonly video_res: string
  /** Milliseconds since 1970. */
  readonly start_timestamp: number
}

export interface PlaybackInfoRecord {
  /** The JSON text of a `PlaybackManifest`, which the player takes as its address. */
  readonly adaptive_manifest: string
}

/** The same film at one or several addresses. */
export interface PlaybackManifest {
  readonly adaptationSet: readonly {
    readonly representation: readonly { readonly url: string }[]
  }[]
}
