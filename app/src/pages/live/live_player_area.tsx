/** The upper part of a live lesson: the player, or a notice that tells why there is none. */

import { type ReactNode, useEffect } from 'react'
import { PMPressButton } from '#app/components/standard/standard_button_widget.tsx'
import { PMNavigationBar } from '#app/components/standard/standard_navigation_bar.tsx'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { logTag } from '#app/pages/live/live_log.ts'
import styles from '#app/pages/live/live_player_area.module.css'
import type { LiveRoomFlow } from '#app/pages/live/live_room_flow.ts'
import { liveTimeText } from '#app/pages/live/live_time.ts'
import {
  type CollegeLiveState,
  LiveStatus,
  liveStatusOf,
  liveVideosOf,
} from '#app/redux/state/college_live_state.ts'
import { store } from '#app/redux/store.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import { imgNoX } from '#app/utils/asset_utils.ts'
import * as QLog from '#app/utils/q_log.ts'
import {
  type BQVideoPlayerUIController,
  VideoPlayerWidget,
} from '#packages/bq_video_player_ui/index.ts'
import { useLandscape } from '#toolkit/landscape.ts'
import { useBackGuard } from '#toolkit/navigator/use_route.ts'
import { type Notifier, useNotifier } from '#toolkit/notifier.ts'
import { TurnedStage } from '#toolkit/turned_stage.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

interface LivePlayerAreaProps {
  state: CollegeLiveState
  flow: LiveRoomFlow
  controller: BQVideoPlayerUIController
}

/**
 * Either a notice or the player is mounted, never both. The controller comes from the page and
 * outlives the switch, and the notice observes its full screen notifier, so a player that returns
 * finds the mode unchanged.
 */
export function LivePlayerArea(props: LivePlayerAreaProps) {
  const notice = noticeFor(props)
  if (!notice) return <LivePlayer {...props} />
  return (
    <NoticeStage title={titleOf(props.state)} isFullScreen={props.controller.fullScreenNotifier}>
      {notice}
    </NoticeStage>
  )
}

interface NoticeStageProps {
  title: string
  isFullScreen: Notifier<boolean>
  children: ReactNode
}

/** The frame of a notice. It keeps full screen and rotation, since most notices soon disappear. */
function NoticeStage({ title, isFullScreen, children }: NoticeStageProps) {
  const isLarge = useNotifier(isFullScreen)
  // Rotation is tied to full screen: useLandscape is given the same flag that selects the back
  // behaviour below.
  const isTurned = useLandscape(isLarge)
  // Serves the back guard and the back button of the bar alike. It returns false, where leave
  // returns true, so that going back ends full screen first and the page stays.
  const leaveFullScreen = () => {
    isFullScreen.value = false
    return false
  }
  // The guard is set only in full screen; otherwise null leaves the usual way back open.
  useBackGuard(isLarge ? leaveFullScreen : null)
  return (
    <TurnedStage isTurned={isTurned}>
      <div
        className={styles.stage}
        style={{ backgroundImage: `url(${imgNoX('bg_live_error.webp')})` }}
      >
        <PMNavigationBar
          title={title}
          titleAlign="left"
          colorStyle="Black"
          transparent
          onBack={isLarge ? leaveFullScreen : leave}
        />
        {children}
      </div>
    </TurnedStage>
  )
}

const titleOf = ({ liveDetail }: CollegeLiveState) => liveDetail?.lessonIntro?.className ?? ''

/**
 * Shared by the bar of a notice and by the player, so that leaving is logged the same way from
 * both.
 */
function leave(): boolean {
  Logger.addClickEventLog(LogConstant.kActionClickLiveDetailBack)
  return true
}

/** The notice in place of the player; null if there is something to play. */
function noticeFor({ state, flow }: LivePlayerAreaProps): ReactNode {
  // The order of the checks matters: the server's tips come first, then an announced lesson, then
  // the state of the room, and the videos last. The first match wins, and each later check relies
  // on the earlier ones having failed.
  const { liveDetail, loadingRoomState, liveError } = state
  const info = liveDetail?.lessonLiveInfo
  const status = liveStatusOf(state)
  // Made in advance because two branches show it: a room that is unavailable, and a lesson that is
  // over and has no videos.
  const over = <Notice lines={['直播已结束', '稍后可查看课程回顾']} />

  // Tips count only if playStatus is not 1: with 1 they are ignored, with any other value they
  // replace even the notice of an announced lesson. Without info there are no tips, and the checks
  // go on.
  if (info?.playStatus !== 1 && info?.playTips) {
    return <Notice lines={['请稍后再试', info.playTips]} />
  }
  // Decided before the room is looked at, so an announced lesson shows its time and not a progress
  // bar.
  if (status === LiveStatus.announced) {
    return <Notice lines={['直播未开始', info ? liveTimeText(info) : '']} />
  }
  // A plain read, not a subscription: a login alone does not redraw this area, which takes a
  // change of the state or a redraw of the page.
  const isLoggedIn = !!AccountManager.instance.userId
  // After a login it takes a moment until the room is entered.
  const isWaiting = liveError?.type === 'login' && isLoggedIn
  // A login failure of a user who has logged in since then falls through to the next check. The
  // room is still marked as failed there, which is not success, so the progress bar is drawn in
  // place of the login button.
  if (loadingRoomState === 'failed' && !isWaiting) {
    if (liveError?.type === 'unavailable') return over
    if (liveError?.type === 'login') return <LoginNotice />
    return <RoomFailure flow={flow} isRefused={liveError?.type === 'refused'} />
  }
  if (loadingRoomState !== 'success') {
    return <div className={styles.waiting} role="progressbar" aria-label="加载中" />
  }
  // With the room entered, at least one video is enough for the player.
  if (liveVideosOf(state).length > 0) return null
  return status === LiveStatus.over ? over : <IllegalState status={status} flow={flow} />
}

/**
 * The text of a line is its key, so the lines of one notice must differ from each other.
 */
const Notice = ({ lines }: { lines: readonly string[] }) => (
  <div className={styles.notice}>
    {lines.map((line) => (
      <p key={line}>{line}</p>
    ))}
  </div>
)

interface ButtonNoticeProps {
  text: string
  button: string
  onPressed: () => void
}

const ButtonNotice = ({ text, button, onPressed }: ButtonNoticeProps) => (
  <div className={styles.notice}>
    <p>{text}</p>
    <PMPressButton className={styles.button} pressedColor="#fff" onPressed={onPressed}>
      {button}
    </PMPressButton>
  </div>
)

const LoginNotice = () => (
  <ButtonNotice
    text="请登录后再观看"
    button="登录"
    onPressed={() => unawaited(appNavigator.pushNamed('plumo://dock/login'), 'opening the login')}
  />
)

/**
 * Offers a reload after a failure. The flag only chooses between blaming the service and blaming
 * the network; the button does the same in both cases.
 */
function RoomFailure({ flow, isRefused }: { flow: LiveRoomFlow; isRefused: boolean }) {
  function reload() {
    // Read from the store at the moment of the tap, so the log holds the current error and link
    // state, not those of the last redraw.
    const { linkConnected, collegeLiveState } = store.getState()
    const error = JSON.stringify(collegeLiveState.liveError)
    QLog.d(`reload clicked, linkState: ${linkConnected}, error: ${error}`, logTag)
    // A missing link is recorded but does not stop the reload, which is tried all the same.
    if (!linkConnected) {
      const message = 'Link not connected, fetch live room may failed'
      Logger.addCaughtErrorLog('Link not connected', message, 'P1', 'STATE')
    }
    flow.reloadLiveRoom()
  }
  const text = isRefused ? '服务异常请刷新' : '网络异常请刷新'
  return <ButtonNotice text={text} button="刷新" onPressed={reload} />
}

/** The room is open, but without a video. */
function IllegalState({ status, flow }: { status: LiveStatus; flow: LiveRoomFlow }) {
  // Logged in an effect that depends on the status, so redraws with the same status add no further
  // records.
  useEffect(() => {
    QLog.w(`unknown state:${status}`, logTag)
    const message = `state:${status}, urlLength:0`
    Logger.addCaughtErrorLog('Illegal live state', message, 'P2', 'STATE', String(status))
  }, [status])
  return <RoomFailure flow={flow} isRefused />
}

/**
 * Mounted only while noticeFor returns null, so there is at least one video here.
 */
function LivePlayer({ state, flow, controller }: LivePlayerAreaProps) {
  const currentVideo = useNotifier(flow.playlist.currentVideo)
  // Runs when the player appears, and so again after a notice has replaced it. React takes the
  // result of watched as the cleanup, so it must be a function or undefined.
  useEffect(() => flow.watched(), [flow])

  const isLive = liveStatusOf(state) === LiveStatus.live
  const videos = liveVideosOf(state)
  // Counts from 1, with 0 for no number. The second of three videos has index 1, so part is 2 and
  // the title ends in (2/3). A video that is not in the list gives -1 + 1 = 0, and the title stays
  // bare, as it does for a live lesson or a single video.
  const part = isLive || videos.length < 2 ? 0 : videos.indexOf(currentVideo ?? '') + 1
  const info = state.liveDetail?.lessonLiveInfo
  // The address also serves as the videoId, so a change of part changes both at once. A live
  // stream gets no seek bar.
  return (
    <VideoPlayerWidget
      controller={controller}
      videoInfo={{ videoId: currentVideo ?? '', videoUrl: currentVideo }}
      playerType={isLive ? 'Live' : 'Vod'}
      onBack={leave}
      config={{
        showNavigationBar: true,
        title: titleOf(state) + (part ? `(${part}/${videos.length})` : ''),
        showFullScreenButton: true,
        showPlayButton: true,
        showSeekBar: !isLive,
        subTitle: info ? liveTimeText(info) : '',
        fit: 'contain',
        bottomBarHeight: 40,
      }}
    />
  )
}
