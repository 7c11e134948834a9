/**
 * The phone's player for films and live streams. A player is known by the texture that shows its
 * picture. Every message is one JSON text, also those that report to the app.
 */

import { type JsonMethods, type JsonText, methodContract } from '#platform/channel_contract.ts'

export interface PlayerRequest {
  readonly textureId: number
}

export interface CreatePlayerRequest {
  /** 0 a film, 1 a live stream. */
  readonly type: number
  /** A web address, or a path of the phone. */
  readonly url: string
  readonly streamId: string | null
  readonly streamHost: string | null
  /** The headers with which it is fetched, as JSON. */
  readonly headerJsonString: string | null
  readonly config: unknown
  /** 0 for a tap of the user. */
  readonly enterType: number
  readonly clickTime: unknown
}

export interface RefreshPlayerRequest extends PlayerRequest {
  readonly type: number
  readonly url: string
  readonly headerJsonString: string
}

export interface VideoPlayerRequests {
  create(request: CreatePlayerRequest): { readonly textureId: number }
  /** Loads the film; "onPrepared" follows. */
  prepare(request: PlayerRequest): void
  play(request: PlayerRequest): void
  pause(request: PlayerRequest): void
  /** Milliseconds, like all positions but the buffered one. */
  seekTo(request: PlayerRequest & { readonly location: number }): void
  position(request: PlayerRequest): { readonly position: number }
  /** From 0 to 1. */
  setVolume(request: PlayerRequest & { readonly left: number; readonly right: number }): void
  playbackRate(request: PlayerRequest & { readonly rate: number }): void
  setShouldLoop(request: PlayerRequest & { readonly loop: boolean }): void
  /** Plays another address with the same player. No "onPrepared" is promised. */
  refresh(request: RefreshPlayerRequest): void
  /** Loads a film that failed once more; false where nothing failed. */
  retry(request: PlayerRequest): { readonly result: boolean }
  dispose(request: PlayerRequest): void
}

interface PlayerReport {
  readonly textureId: number
}

export interface PreparedReport extends PlayerReport {
  /** 0 for a live stream. */
  readonly duration: number
  readonly width: number
  readonly height: number
}

export interface EventReport extends PlayerReport {
  /** One of `videoPlayerEvents`. */
  readonly what: number
  /** A decimal number. */
  readonly extra: string
}

export interface VideoPlayerReports {
  onPrepared(report: PreparedReport): void
  onLiveData(
    report: PlayerReport & { readonly data: readonly number[]; readonly len: number },
  ): void
  onEvent(report: EventReport): void
  /** Due when a film has been played to its end. */
  onCompleted(report: PlayerReport): void
  onVideoSizeChanged(
    report: PlayerReport & { readonly width: number; readonly height: number },
  ): void
  onInfo(report: PlayerReport & { readonly what: number; readonly extra: number }): void
  /** The code is a decimal number. */
  onError(report: PlayerReport & { readonly code: string; readonly message: string }): void
  onVoiceComment(report: PlayerReport & { readonly extra: string }): void
  /** Whole seconds. */
  onBufferingUpdate(report: PlayerReport & { readonly bufferedPosition: number }): void
}

/** The codes of "onEvent". */
export const videoPlayerEvents = {
  unknown: 0,
  /** Due when a new player shows its first picture, also of a film that does not play yet. */
  firstVideoRenderingStart: 1,
  firstAudioRenderingStart: 2,
  playbackChanged: 3,
  loadStateChanged: 4,
  liveTypeChanged: 5,
  bufferingStart: 6,
  bufferingEnd: 7,
  retryStart: 8,
  retryEnd: 9,
  /** Due with the first picture after each "seekTo", and with the first one of a live stream. */
  firstVideoRenderingStartAfterSeek: 10,
} as const

type ReportsInJson = {
  readonly [Name in keyof VideoPlayerReports]: (
    report: readonly [JsonText<Parameters<VideoPlayerReports[Name]>[0]>],
  ) => void
}

export const videoPlayerChannel = methodContract<JsonMethods<VideoPlayerRequests>, ReportsInJson>(
  'com.brindle.vela/video_player',
)
