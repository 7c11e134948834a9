/** The live lesson that is open, and the room that it takes place in. */

import type { LiveDetailModel } from '#app/model/live_detail_model.ts'
import type { ServerFailure } from '#app/service/network/server_call.ts'
import type { LiveInfo, LivePlaybackInfo } from '#packages/tovi_live/index.ts'

export type LoadState = 'init' | 'loading' | 'success' | 'failed'

export interface LiveError {
  /**
   * The room cannot be reached or the server refuses it, nothing is on in it, or nobody was logged in
   * when it was asked for.
   */
  readonly type: 'link' | 'refused' | 'unavailable' | 'login'
  readonly msg?: string | undefined
}

export interface LiveRoomInfo {
  readonly liveStatus: LiveStatus.live | LiveStatus.over
  /** Of a lesson that goes on. */
  readonly liveInfo?: LiveInfo
  /** Of a lesson that can be watched again: its parts. */
  readonly playbackInfoList?: readonly LivePlaybackInfo[]
}

export interface CollegeLiveState {
  readonly loadingState: LoadState
  /** Of the room, or of the recording. */
  readonly loadingRoomState: LoadState
  readonly liveDetail: LiveDetailModel | null
  /** Why the detail has not come. */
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

/** As the server counts. */
export enum LiveStatus {
  unknown = 0,
  announced = 1,
  live = 2,
  over = 3,
}

/** What the room says counts more than the detail, which was asked for earlier. */
export const liveStatusOf = ({ liveRoomInfo, liveDetail }: CollegeLiveState): LiveStatus =>
  liveRoomInfo?.liveStatus ?? liveDetail?.lessonLiveInfo?.liveStatus ?? LiveStatus.unknown

/** Whether the user is in the room, where comments can be written. */
export const isEnterLiveRoom = (state: CollegeLiveState): boolean =>
  liveStatusOf(state) === LiveStatus.live && !state.liveError && !!state.liveRoomInfo?.liveInfo

/** What the player takes as addresses, in the order in which they are played. */
export function liveVideosOf(state: CollegeLiveState): readonly string[] {
  const { liveInfo, playbackInfoList = [] } = state.liveRoomInfo ?? {}
  const status = liveStatusOf(state)
  if (status === LiveStatus.live) return [liveInfo?.videoRes].filter(isPresent)
  if (status === LiveStatus.over) {
    return playbackInfoList.map(({ adaptiveManifest }) => adaptiveManifest).filter(isPresent)
  }
  return []
}

const isPresent = (address: string | null | undefined): address is string => !!address
