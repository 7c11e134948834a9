/** The signals of a live room, as the host reports them. */

import { flag, int, type JsonMap, list, object, text } from '#toolkit/json_reader.ts'

/**
 * Derived from the reader, so a field added or changed there changes this type too.
 */
export type CommentActionSignal = Readonly<ReturnType<typeof readCommentActionSignal>>

/**
 * The part that the other signals spread into their own; statuses that bring nothing more use it
 * alone.
 */
export const readCommonSignal = (map: JsonMap) => ({
  serviceTimestamp: int(map, 'service_timestamp'),
})

/**
 * `userInfo` is null where the host sends null for the user.
 */
export const readEnterRoomActionSignal = (map: JsonMap) => ({
  ...readCommonSignal(map),
  userInfo: object(map, 'user_info', readLiveUserInfo),
  /** Milliseconds since 1970. */
  sendTimeInMs: int(map, 'send_time_in_ms'),
})

/**
 * Extends the signal for entering, so a comment also carries its sender and the time of sending.
 */
export const readCommentActionSignal = (map: JsonMap) => ({
  ...readEnterRoomActionSignal(map),
  content: text(map, 'content'),
})

export const readLiveBanStatusSignal = (map: JsonMap) => ({
  ...readCommonSignal(map),
  reason: text(map, 'reason'),
})

export const readLiveLinkErrorStatusSignal = (map: JsonMap) => ({
  ...readCommonSignal(map),
  command: text(map, 'command'),
  errorMessage: text(map, 'error_message'),
})

/**
 * These keys are in camel case, unlike the snake case of the signals around them, and must match
 * the host's spelling. Declaring this after its user works because it is first needed when a
 * signal is read.
 */
const readLiveUserInfo = (map: JsonMap) => ({
  userId: text(map, 'userId'),
  nickname: text(map, 'nickname'),
  avatar: list(map, 'avatar', readLivePicture),
  displaySendAmount: text(map, 'displaySendAmount'),
  anonymousUser: flag(map, 'anonymousUser'),
  customWatchingListData: text(map, 'customWatchingListData'),
})

const readLivePicture = (map: JsonMap) => ({
  cdn: text(map, 'cdn'),
  freeTraffic: flag(map, 'free_traffic'),
  url: text(map, 'url'),
  urlPattern: text(map, 'url_pattern'),
})
