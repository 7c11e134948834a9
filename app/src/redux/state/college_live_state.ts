/** The live lesson that is open, and the room that it takes place in. */

import type { LiveDetailModel } from '#app/model/live_detail_model.ts'
import type { ServerFailure } from '#app/service/network/server_call.ts'
import type { LiveInfo, LivePlaybackInfo } from '#packages/tovi_live/index.ts'

export type LoadState = 'init' | 'loading' | 'success' | 'failed'

export interface LiveError {
  /**
   * `unavailable`: the room holds no lesson. `login`: nobody was logged in at the time of the
   * request.
   */
  readonly type: 'link' | 'refused' | 'unavailable' | 'login'
  readonly msg?: string | undefined
}

export interface LiveRoomInfo {
  readonly liveStatus: LiveStatus.live | LiveStatus.over
  /** The room of a lesson that is on. */
  readonly liveInfo?: LiveInfo
  /** The recorded parts of a lesson that can be watched again. */
  readonly playbackInfoList?: readonly LivePlaybackInfo[]
}

export interface CollegeLiveState {
  readonly loadingState: LoadState
  /** The loading of the room, or of the recording. */
  readonly loadingRoomState: LoadState
  readonly liveDetail: LiveDetailModel | null
  /** The failure of the request for `liveDetail`. */
  readonly detailFailure: ServerFailure | null
  readonly liveRoomInfo: LiveRoomInfo | null
  readonly liveError: LiveError | null
}

export const collegeLiveState: CollegeLiveState = {
  loadingState: 'init',
  loadingRoomState: 'init',
  liveDetail: null,
  detailFailure: null,
  liveRoomInfo: null,
  liveError: null,
}

/** The server's codes. */
export enum LiveStatus {
  unknown = 0,
  announced = 1,
  live = 2,
  over = 3,
}

/** The status from the room is newer than that of the detail, and takes precedence. */
export const liveStatusOf = ({ liveRoomInfo, liveDetail }: CollegeLiveState): LiveStatus =>
  liveRoomInfo?.liveStatus ?? liveDetail?.lessonLiveInfo?.liveStatus ?? LiveStatus.unknown

/** Whether the user is in the room, where comments can be written. */
export const isEnterLiveRoom = (state: CollegeLiveState): boolean =>
  liveStatusOf(state) === LiveStatus.live && !state.liveError && !!state.liveRoomInfo?.liveInfo

/** The player's addresses of the lesson, in the order in which they are played. */
export function liveVideosOf(state: CollegeLiveState): readonly string[] {
  const { liveInfo, playbackInfoList = [] } = state.liveRoomInfo ?? {}
  const status = liveStatusOf(state)
  if (status === LiveStatus.live) return [liveInfo?.videoRes].filter(isPresent)
  if (status === LiveStatus.over) {
    const addresses = playbackInfoList.map(({ adaptiveManifest }) => adaptiveManifest)
    // Which part is next could not be told if one came twice.
    return [...new Set(addresses.filter(isPresent))]
  }
  return []
}

const isPresent = (address: string | null | undefined): address is string => !!address
