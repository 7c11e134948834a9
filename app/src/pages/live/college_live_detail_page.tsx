/** The page of a live lesson: the player, an introduction and the comments. */

import { useEffect, useRef, useState } from 'react'
import { PMTabBarController } from '#app/components/standard/standard_tabbar_widget.tsx'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { recordPageShow } from '#app/logger/page_show.ts'
import { LessonLayout } from '#app/pages/college/lesson_layout.tsx'
import { LessonFailurePage, LoadingPageWidget } from '#app/pages/college/lesson_page_states.tsx'
import { LiveCourseMessagePage } from '#app/pages/live/live_course_message_page.tsx'
import { LiveIntroTabPage } from '#app/pages/live/live_intro_tab_page.tsx'
import { LivePlayerArea } from '#app/pages/live/live_player_area.tsx'
import { LiveRoomFlow } from '#app/pages/live/live_room_flow.ts'
import { type CollegeLiveState, collegeLiveState } from '#app/redux/state/college_live_state.ts'
import { useStoreConnection } from '#app/redux/store.ts'
import {
  BQVideoPlayerUIController,
  VideoPlayerManager,
  VideoPlayerManagerController,
} from '#packages/bq_video_player_ui/index.ts'
import { usePageLifecycle } from '#packages/page_lifecycle/index.ts'
import type { ServerId } from '#toolkit/json_reader.ts'
import { useRoute } from '#toolkit/navigator/use_route.ts'
import { useNotifier } from '#toolkit/notifier.ts'

/**
 * Only a loaded lesson reaches LiveLesson; until then a loading or failure page stands in its
 * place. The player's controllers live in LiveLesson, so each return to the loading page discards
 * them and a new player starts afterwards.
 */
export default function CollegeLiveDetailPage({ lessonId }: { lessonId?: ServerId }) {
  // One flow serves the page as long as it is mounted. A changed lessonId would not reach it, so
  // another lesson needs a newly mounted page.
  const [flow] = useState(() => new LiveRoomFlow(lessonId))
  // The store has a single collegeLiveState. While this flow is off, that state may belong to
  // another lesson, so the imported default is drawn instead.
  const state = useStoreConnection((state) =>
    flow.isOn ? state.collegeLiveState : collegeLiveState,
  )
  const { close } = useRoute()
  // Stopping in the cleanup pairs with the start here and with a restart in onResume.
  useEffect(() => {
    flow.start()
    return () => flow.stop()
  }, [flow])
  usePageLifecycle({
    onResume() {
      // The page of another lesson, opened from this one, has taken over the room.
      if (!flow.isOn) flow.start()
    },
  })

  // Loading is checked before failure, so an old detailFailure stays hidden while loadingState
  // says that the detail is being fetched.
  if (state.loadingState === 'init' || state.loadingState === 'loading') {
    return <LoadingPageWidget onBack={() => close()} />
  }
  // The retry handler is passed detached from the flow, so loadDetail must work without being
  // called as a method.
  if (state.detailFailure) {
    return <LessonFailurePage failure={state.detailFailure} onRetry={flow.loadDetail} />
  }
  return <LiveLesson lessonId={lessonId} state={state} flow={flow} />
}

interface LiveLessonProps {
  lessonId: ServerId | undefined
  state: CollegeLiveState
  flow: LiveRoomFlow
}

/**
 * The order must match pageList below, since tab numbers index this array. The titles also serve
 * as tags in the records.
 */
const tabTitles = ['课程介绍', '互动留言']
const pageName = LogConstant.kPageCreativeContentLiveDetail

function LiveLesson({ lessonId, state, flow }: LiveLessonProps) {
  // Created here and not in the player area, so that the controller and its full screen mode
  // outlast the notices that replace the player.
  const [controller] = useState(
    () =>
      new BQVideoPlayerUIController({ autoStart: true, needPrepareVideo: true, keepsPause: true }),
  )
  const [manager] = useState(() => new VideoPlayerManagerController({ closesLeft: true }))
  useEffect(() => {
    // Playing also ends with a pause, so isCompleted has to confirm that the part has run to its
    // end before the next one starts.
    const leavePlaying = controller.playingNotifier.listen((isPlaying) => {
      if (!isPlaying && controller.isCompleted) flow.playlist.playNextPart()
    })
    const leaveFailures = controller.failedNotifier.listen((hasFailed) => {
      // A part that breaks off halfway is still there, and can be tried again.
      if (!hasFailed || controller.isRendered) return
      // The toast depends on the result of skipPart, so the user is told of a skip only if it
      // reports one.
      if (flow.playlist.skipPart()) showQToast('部分视频无法播放，已跳过')
    })
    return () => {
      leavePlaying()
      leaveFailures()
    }
  }, [controller, flow])

  const isFullScreen = useNotifier(controller.fullScreenNotifier)
  // A ref, so that a tap causes no redraw and logPageShow reads the latest value. It starts at 0,
  // so before any tap a show is recorded with 课程介绍.
  const tappedTab = useRef(0)
  const tapTab = (tab: number) => {
    tappedTab.current = tab
    Logger.addClickEventLog(LogConstant.kActionClickLiveDetailTag, { tag: tabTitles[tab] })
  }
  const logPageShow = (_tab: number, shownAgain: boolean) =>
    recordPageShow(pageName, shownAgain, {
      lessonid: lessonId,
      tag: tabTitles[tappedTab.current],
    })
  return (
    <VideoPlayerManager controller={manager}>
      <LessonLayout
        isFullScreen={isFullScreen}
        player={<LivePlayerArea state={state} flow={flow} controller={controller} />}
      >
        <PMTabBarController
          pageList={[
            <LiveIntroTabPage key="intro" intro={state.liveDetail?.lessonIntro} />,
            <LiveCourseMessagePage key="comments" state={state} comments={flow.comments} />,
          ]}
          tabTitleList={tabTitles}
          colorStyle="White"
          showBottomLine
          tabClickCallBack={tapTab}
          pageLogCallBack={logPageShow}
        />
      </LessonLayout>
    </VideoPlayerManager>
  )
}
