/**
 * Connects a live lesson to its room: waits for the beginning, enters, returns after a lost
 * connection, and finds the recording of a lesson that is over.
 */

import type { Subscription } from 'rxjs'
import { eventBus } from '#app/events/event_bus_hub.ts'
import { LinkStateEvent } from '#app/events/link_state_event.ts'
import { LiveLessonLeftEvent } from '#app/events/live_lesson_left_event.ts'
import { UserLoginEvent } from '#app/events/user_login_event.ts'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import type { LiveDetailModel } from '#app/model/live_detail_model.ts'
import { LiveComments } from '#app/pages/live/live_comments.ts'
import { LiveController } from '#app/pages/live/live_controller.ts'
import { logTag, recordInvalidResponse } from '#app/pages/live/live_log.ts'
import { loadPlayback } from '#app/pages/live/live_playback.ts'
import { LivePlaylist } from '#app/pages/live/live_playlist.ts'
import * as CollegeLiveActions from '#app/redux/actions_college_live.ts'
import {
  type LiveError,
  type LiveRoomInfo,
  LiveStatus,
  liveStatusOf,
} from '#app/redux/state/college_live_state.ts'
import { store } from '#app/redux/store.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import { type Answer, type ServerFailure, serverFault } from '#app/service/network/server_call.ts'
import { serverConfig } from '#app/service/network/server_config.ts'
import * as QLog from '#app/utils/q_log.ts'
import { HttpManager } from '#packages/plumo_network/index.ts'
import type { LiveEvent } from '#packages/tovi_live/index.ts'
import { liveRoomErrors } from '#platform/live_room.ts'
import { PlatformException } from '#platform/standard_codec.ts'
import type { ServerId } from '#toolkit/json_reader.ts'
import { LatestRequest } from '#toolkit/latest_request.ts'
import { SingleRun } from '#toolkit/single_run.ts'
import { startAge } from '#toolkit/start_age.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** Milliseconds without a network before the user is told. */
const linkTolerance = 5_000
/** Milliseconds after an event of the room in which the lesson's detail may still be the old one. */
const detailLag = 1_000
/** Milliseconds that the host needs to take over a login. */
const loginDelay = 1_000

/** The errors by the codes of the host. All other codes are refusals of the server. */
const roomErrors: ReadonlyMap<string, LiveError['type']> = new Map([
  ['', 'link'],
  [liveRoomErrors.noConnection, 'link'],
  ['401', 'login'],
  ['129002', 'login'],
  ['129004', 'unavailable'],
  ['129006', 'unavailable'],
])

const liveState = () => store.getState().collegeLiveState
const currentStatus = () => liveStatusOf(liveState())

/** Runs from `start` to `stop`. It can be started again, and keeps the comments. */
export class LiveRoomFlow {
  /** The running flow, whose values are in the store, and for which the host has entered a room. */
  private static current: LiveRoomFlow | null = null

  readonly comments: LiveComments
  readonly playlist = new LivePlaylist()
  /**
   * An event of the room may concern this lesson, but its new status has not been requested yet.
   */
  private isOutdated = false
  /**
   * The user has entered on another phone, which ended the visit here. Entering again unasked would
   * end the visit there.
   */
  private isElsewhere = false
  /** For how long the user has seen the video, in milliseconds. */
  private watchedTime: (() => number) | null = null
  private readonly polls = new SingleRun()
  private readonly requests = new LatestRequest()
  private readonly looks = new LatestRequest()
  private listening: readonly Subscription[] = []
  private nextLook: ReturnType<typeof setTimeout> | undefined
  private linkLostTimer: ReturnType<typeof setTimeout> | undefined
  private loginTimer: ReturnType<typeof setTimeout> | undefined

  constructor(private readonly lessonId: ServerId | undefined) {
    this.comments = new LiveComments(lessonId)
  }

  /** False before `start`, and after another lesson has been opened over this one. */
  get isOn(): boolean {
    return LiveRoomFlow.current === this
  }

  /** Starts the flow, and stops that of a lesson on a page below. */
  start(): void {
    LiveRoomFlow.current?.stop()
    LiveRoomFlow.current = this
    this.comments.holdBack()
    this.listening = [
      eventBus.on(LinkStateEvent).subscribe(({ connected }) => this.onLinkState(connected)),
      eventBus.on(UserLoginEvent).subscribe(({ isLogin }) => {
        clearTimeout(this.loginTimer)
        if (!isLogin || this.isElsewhere || liveState().liveRoomInfo) return
        if (liveState().liveError) this.forgetRoom()
        this.loginTimer = setTimeout(this.reloadLiveRoom, loginDelay)
      }),
    ]
    this.lookRegularly()
    unawaited(this.loadDetail(), 'opening a live lesson')
  }

  stop(): void {
    if (!this.isOn) return
    this.requests.begin()
    this.looks.begin()
    this.isOutdated = false
    for (const subscription of this.listening) subscription.unsubscribe()
    clearTimeout(this.nextLook)
    clearTimeout(this.linkLostTimer)
    clearTimeout(this.loginTimer)
    LiveRoomFlow.current = null
    this.logWatching()
    this.tellLists()
    LiveController.instance.release()
    CollegeLiveActions.reset()
  }

  private tellLists(): void {
    const status = currentStatus()
    if (this.lessonId === undefined || status === LiveStatus.unknown) return
    // The lists must not reload from cached replies that are older than the status.
    HttpManager.instance.cache.forgetMemory()
    eventBus.fire(new LiveLessonLeftEvent(this.lessonId, status))
  }

  private logWatching(): void {
    if (!this.watchedTime) return
    const isLive = liveState().liveDetail?.lessonLiveInfo?.liveStatus === LiveStatus.live
    Logger.addClickEventLog(LogConstant.kLiveActionVideoPlayDuration, {
      lessonid: this.lessonId,
      type: isLive ? 'live' : 'playback',
      duration: Math.round(this.watchedTime()),
    })
    this.watchedTime = null
  }

  /** Called when the video begins to play. */
  watched(): void {
    this.watchedTime ??= startAge()
  }

  /** Enters the room, or loads the recording, depending on the lesson's status. */
  readonly reloadLiveRoom = (): void => {
    this.isElsewhere = false
    unawaited(this.enterRoom(), 'entering a live room')
  }

  /** Loads the detail of the lesson. It can be called again after a failure. */
  readonly loadDetail = async (): Promise<ServerFailure | null> => {
    const isNewest = this.requests.begin()
    CollegeLiveActions.requestLiveDetail()
    const answer = await this.askForDetail()
    if (!isNewest()) return null
    CollegeLiveActions.requestLiveDetailFinish(answer)
    if (answer.failure) return answer.failure

    const { lessonContent, lessonLiveInfo } = answer.data
    const authorId = lessonLiveInfo?.authorId
    QLog.i(`init live, authorId: ${authorId}...`, logTag)
    const isRecorded = lessonContent?.contentList?.some(({ liveId }) => liveId)
    if (currentStatus() === LiveStatus.over && isRecorded && this.lessonId !== undefined) {
      QLog.i(`notifyLivePlayback authorId: ${authorId}`, logTag)
      unawaited(HttpService.notifyLivePlayback(this.lessonId), 'counting a view')
    }
    this.listenToRoom(answer.data)
    this.reloadLiveRoom()
    return null
  }

  private async askForDetail(): Promise<Answer<LiveDetailModel>> {
    if (this.lessonId === undefined) return { failure: serverFault }
    const answer = await HttpService.requestLiveDetailInfo(this.lessonId)
    return answer.failure || canBeShown(answer.data) ? answer : { failure: serverFault }
  }

  /** The server may name the teacher, and thereby the room, only when the lesson begins. */
  private listenToRoom({ lessonLiveInfo }: LiveDetailModel): void {
    const authorId = lessonLiveInfo?.authorId
    if (!authorId) return
    LiveController.instance.init(String(authorId))
    LiveController.instance.addEventListener(this.onLiveEvent)
    LiveController.instance.addEventListener(this.comments.onLiveEvent)
  }

  private lookRegularly(firstPause = serverConfig.pollLiveDetailInterval * 1000): void {
    clearTimeout(this.nextLook)
    this.nextLook = setTimeout(() => {
      this.lookRegularly()
      unawaited(this.polls.run(this.lookAgain), 'following a live lesson')
    }, firstPause)
  }

  /**
   * Polls for the beginning of the lesson, also of one that has ended, and for a room that was out of
   * reach.
   */
  private readonly lookAgain = async (): Promise<void> => {
    if (this.isElsewhere) return
    // A phone that has lost the room is not told that the teacher has come back.
    const isAnnounced = currentStatus() === LiveStatus.announced
    if (isAnnounced || hasEnded() || this.isOutdated) await this.followLesson()
    else if (mayTryAgain()) await this.enterRoom()
  }

  /** Updates the lesson's status. Failures are ignored, since polling goes on. */
  private async followLesson(): Promise<void> {
    const isNewest = this.looks.begin()
    const answer = await this.askForDetail()
    if (!isNewest() || answer.failure) return
    this.listenToRoom(answer.data)
    const before = currentStatus()
    const now = answer.data.lessonLiveInfo?.liveStatus
    // A detail that still announces a lesson that is on is older than the event of its room.
    this.isOutdated = before === LiveStatus.live && now === LiveStatus.announced
    if (this.isOutdated) return
    // The room is open for another lesson of the teacher, while this one's recording may be
    // playing.
    if (before === LiveStatus.over && now !== LiveStatus.live) return
    if (hasEnded() && now === LiveStatus.live) return this.comeBack(answer)

    CollegeLiveActions.requestLiveDetailFinish(answer)
    const hasRecording = before === LiveStatus.announced && now === LiveStatus.over
    if (now === LiveStatus.live || hasRecording) {
      if (before !== LiveStatus.live) this.forgetRoom()
      await this.enterRoom()
    } else if (now === LiveStatus.over) {
      this.endLesson()
    }
  }

  /**
   * Enters the room of a lesson that has ended. The notice stays until the room is there, since the
   * server may go on calling an ended lesson live for a while.
   */
  private async comeBack(detail: Answer<LiveDetailModel>): Promise<void> {
    const isNewest = this.requests.begin()
    const room = await fetchRoom().catch((error) => QLog.d(`still no live room: ${error}`, logTag))
    if (!room || !isNewest()) return
    CollegeLiveActions.requestLiveDetailFinish(detail)
    CollegeLiveActions.updateLiveError(null)
    this.showRoom(room)
  }

  private async enterRoom(): Promise<void> {
    if (liveState().loadingRoomState === 'loading') {
      QLog.w('still load... abort', logTag)
      return
    }
    if (!AccountManager.instance.userId) {
      QLog.w('not login, abort', logTag)
      const message = 'user not login, abort fetch live room'
      Logger.addCaughtErrorLog('User not login', message, 'P3', 'STATE')
      this.giveUp(null, { type: 'login', msg: 'not login' })
      return
    }
    const status = currentStatus()
    if (status === LiveStatus.live) await this.load(fetchRoom)
    else if (status === LiveStatus.over) await this.loadRecording()
    else QLog.w(`fetch room not support state: ${status}`)
  }

  private async loadRecording(): Promise<void> {
    const { liveDetail, liveRoomInfo } = liveState()
    const parts = liveDetail?.lessonContent?.contentList ?? []
    if (parts.length === 0) {
      const message = `ContentListItem not exists, lessionId: ${this.lessonId}`
      recordInvalidResponse('Invalid liveId', message)
      this.giveUp(liveRoomInfo, { type: 'unavailable', msg: 'liveId not exists' })
      return
    }
    await this.load(async () => ({
      liveStatus: LiveStatus.over,
      playbackInfoList: await loadPlayback(parts, this.lessonId),
    }))
  }

  private async load(fetchInfo: () => Promise<LiveRoomInfo>): Promise<void> {
    CollegeLiveActions.updateLiveError(null)
    CollegeLiveActions.updateLoadingRoomState('loading')
    const isNewest = this.requests.begin()
    try {
      const room = await fetchInfo()
      if (!isNewest()) return
      if (room.playbackInfoList?.length === 0) {
        this.giveUp(room, { type: 'unavailable', msg: 'video res not found' })
        return
      }
      this.showRoom(room)
    } catch (error) {
      if (isNewest()) this.handleError(error)
    }
  }

  private showRoom(room: LiveRoomInfo): void {
    CollegeLiveActions.updateLiveRoomInfo(room)
    CollegeLiveActions.updateLoadingRoomState('success')
    if (room.liveInfo && !this.isOutdated) this.comments.claim()
    this.playlist.playFirstPart()
  }

  private forgetRoom(): void {
    this.requests.begin()
    CollegeLiveActions.updateLiveRoomInfo(null)
    CollegeLiveActions.updateLiveError(null)
    CollegeLiveActions.updateLoadingRoomState('init')
  }

  /** The recording is not loaded now, but when the page is opened again. */
  private endLesson(): void {
    this.comments.holdBack()
    this.giveUp({ liveStatus: LiveStatus.over }, { type: 'unavailable', msg: 'LIVE_CLOSED' })
  }

  /** Drops pending requests, and shows why there is no video. */
  private giveUp(room: LiveRoomInfo | null, error: LiveError): void {
    this.requests.begin()
    CollegeLiveActions.updateLiveRoomInfo(room)
    CollegeLiveActions.updateLiveError(error)
    CollegeLiveActions.updateLoadingRoomState('failed')
  }

  private handleError(error: unknown): void {
    const { code = '', details } = error instanceof PlatformException ? error : {}
    const msg = error instanceof Error ? error.message : String(error)
    const known = roomErrors.get(code) ?? 'refused'
    const type = known === 'login' && AccountManager.instance.userId ? 'refused' : known
    this.giveUp(type === 'unavailable' ? { liveStatus: LiveStatus.over } : null, { type, msg })
    const message = `msg: ${msg}, detail: ${details}, lessionId: ${this.lessonId}`
    recordInvalidResponse('Fetch live info error', message, code)
  }

  private readonly onLiveEvent = ({ bizType, kind, signalType }: LiveEvent) => {
    QLog.d(`received live signal: ${bizType} ${kind} ${signalType}`, logTag)
    if (this.isElsewhere) return
    // A signal may concern another lesson, since all lessons of a teacher share a room.
    const isOn = currentStatus() === LiveStatus.live
    switch (signalType) {
      case 'NEW_LIVE_OPEN':
      case 'LIVE_RES_CHANGED':
        this.isOutdated = true
        unawaited(this.followLesson(), 'following a live lesson')
        this.lookRegularly(detailLag)
        break
      case 'LIVE_CLOSED':
      case 'LIVE_BANNED':
        if (isOn) this.endLesson()
        break
      case 'LIVE_ALL_TICKET_INVALID':
        if (!isOn) break
        this.isElsewhere = true
        // A status that is on its way would lead back into the room.
        this.looks.begin()
        this.giveUp(null, { type: 'link', msg: signalType })
        break
      case 'LIVE_LINK_ERROR':
        if (isOn) this.giveUp(null, { type: 'link', msg: signalType })
        break
    }
  }

  private onLinkState(connected: boolean): void {
    clearTimeout(this.linkLostTimer)
    const { liveRoomInfo } = liveState()
    // A recording continues by itself, since it needs no connection to the room.
    if (currentStatus() !== LiveStatus.live || this.isElsewhere) return
    if (!connected) {
      const error = { type: 'link', msg: 'link disconnect more than 5s' } as const
      this.linkLostTimer = setTimeout(() => this.giveUp(null, error), linkTolerance)
    } else if (!liveRoomInfo?.liveInfo) {
      QLog.d('link connected, reload live room', logTag)
      this.reloadLiveRoom()
    }
  }
}

/** A lesson that is on needs the room of its teacher. Before and after it there is none to enter. */
function canBeShown({ lessonLiveInfo }: LiveDetailModel): boolean {
  const { liveStatus, authorId } = lessonLiveInfo ?? {}
  if (liveStatus === LiveStatus.live) return !!authorId
  return liveStatus === LiveStatus.announced || liveStatus === LiveStatus.over
}

/** Whether the notice stands that the lesson is over. */
const hasEnded = () => liveState().liveError?.type === 'unavailable'

/** Whether the cause of an error, such as a missing login, may have gone. */
function mayTryAgain(): boolean {
  const { linkConnected, collegeLiveState } = store.getState()
  const { type = 'unavailable' } = collegeLiveState.liveError ?? {}
  return linkConnected && !!AccountManager.instance.userId && type !== 'unavailable'
}

async function fetchRoom(): Promise<LiveRoomInfo> {
  const liveInfo = await LiveController.instance.fetchLiveInfo()
  QLog.d(`fetch live room complete,result: ${JSON.stringify(liveInfo)}`, logTag)
  return { liveStatus: LiveStatus.live, liveInfo }
}
