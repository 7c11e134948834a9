/**
 * Reads the host's replies about a live that is on, and about the recording of one that is over.
 */

import { int, type JsonMap, list, text } from '#toolkit/json_reader.ts'

export type LiveInfo = Readonly<ReturnType<typeof readLiveInfo>>
export type LivePlaybackInfo = Readonly<ReturnType<typeof readLivePlaybackInfo>>

export const readLiveInfo = (map: JsonMap) => ({
  liveId: text(map, 'live_id'),
  caption: text(map, 'caption'),
  notices: list(map, 'notices', readLiveNotice),
  /** What the player takes as its address. */
  videoRes: text(map, 'video_res'),
  /** Milliseconds since 1970. */
  startTimestamp: int(map, 'start_timestamp'),
  config: text(map, 'config'),
})

const readLiveNotice = (map: JsonMap) => ({
  uid: text(map, 'uid'),
  username: text(map, 'username'),
  gender: text(map, 'gender'),
  notice: text(map, 'notice'),
})

export const readLivePlaybackInfo = (map: JsonMap) => ({
  /** Names the addresses of the film; the player takes it in place of one. */
  adaptiveManifest: text(map, 'adaptive_manifest'),
})
