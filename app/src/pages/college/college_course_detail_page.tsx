/**
 * The page of a course: the film of a lesson, an introduction, and the lessons with their slides.
 */

import { useEffect, useState } from 'react'
import { tellFailure } from '#app/components/standard/failure_page.tsx'
import { PMNavigationBar } from '#app/components/standard/standard_navigation_bar.tsx'
import { PMTabBarController } from '#app/components/standard/standard_tabbar_widget.tsx'
import { buildQToast, showQToastWidget } from '#app/components/standard/standard_toast_widget.tsx'
import * as LogConstant from '#app/logger/log_constant.ts'
import { LoggerPageObserver } from '#app/logger/logger_page_observer.tsx'
import {
  CourseDetailEventBloc,
  isComplete,
  type OpenCourse,
} from '#app/pages/college/bloc/course_detail_event_bloc.ts'
import styles from '#app/pages/college/college_course_detail_page.module.css'
import { CourseCataloguePage } from '#app/pages/college/course_catalogue_page.tsx'
import { CourseDescPage } from '#app/pages/college/course_desc_page.tsx'
import { LessonLayout } from '#app/pages/college/lesson_layout.tsx'
import { LessonFailurePage, LoadingPageWidget } from '#app/pages/college/lesson_page_states.tsx'
import { ViewStateEmpty } from '#app/widgets/view_state_widget.tsx'
import {
  BQVideoPlayerUIController,
  VideoPlayerManager,
  VideoPlayerManagerController,
  VideoPlayerWidget,
} from '#packages/bq_video_player_ui/index.ts'
import { decimalText } from '#toolkit/decimal_text.ts'
import type { ServerId } from '#toolkit/json_reader.ts'
import { isLandscape } from '#toolkit/landscape.ts'
import { useRoute } from '#toolkit/navigator/use_route.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { phoneScreen } from '#toolkit/screen.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * Picks one of three views from the bloc's content. A course wins over a failure, so if the bloc
 * reports both, the course and its player stay on screen and the failure page is left out. The
 * loading view appears while there is neither.
 */
export default function CollegeCourseDetailPage({ lessonId: courseId }: { lessonId?: ServerId }) {
  // React runs this initializer on the first render only, so the bloc keeps the id the page was
  // mounted with. A later change of the prop would alter the logged id but not the course that is
  // loaded.
  const [bloc] = useState(() => new CourseDetailEventBloc(courseId))
  const { course, failure } = useNotifier(bloc.content)
  const { close } = useRoute()
  // The bloc never changes for a mounted page, so this starts the first load once per mount. The
  // result arrives through the bloc's content rather than through the promise.
  useEffect(() => unawaited(bloc.getData(), 'loading a course'), [bloc])

  return (
    <LoggerPageObserver
      pageName={LogConstant.kPageCreativeCourseContentDetail}
      params={{ course_id: courseId }}
    >
      {course ? (
        <Course courseId={courseId} bloc={bloc} course={course} />
      ) : failure ? (
        <LessonFailurePage failure={failure} onRetry={() => bloc.refresh()} />
      ) : (
        <LoadingPageWidget onBack={() => close()} />
      )}
    </LoggerPageObserver>
  )
}

interface CourseProps {
  courseId: ServerId | undefined
  bloc: CourseDetailEventBloc
  /**
   * The content found by the page's notifier, never null here. A change of lesson arrives as a new
   * value of this prop.
   */
  course: OpenCourse
}

/**
 * Mounted once there is a course to show, so the player objects below are not created during
 * loading. They then live as long as this component, across changes of lesson, and are lost if the
 * page falls back to the loading or failure view.
 */
function Course({ courseId, bloc, course }: CourseProps) {
  const { detail, currentIndex, currentLesson } = course
  const [players] = useState(() => new VideoPlayerManagerController())
  // One controller serves the player, the catalogue's play icons and the speed toast. It has to be
  // the same object on each render, or those listeners would follow a different player from the
  // one on screen.
  const [controller] = useState(
    () => new BQVideoPlayerUIController({ autoStart: true, needPrepareVideo: true }),
  )
  // Feeds both the layout and the speed button, which is offered in full screen only.
  const isFullScreen = useNotifier(controller.fullScreenNotifier)
  // The arrow returns the result of listen, which React takes as the cleanup of the effect. Adding
  // braces without a return would leave the listener attached after unmounting.
  useEffect(() => controller.speedNotifier.listen(() => tellSpeed(controller)), [controller])

  const title = detail.title ?? ''
  // Joins the position and the address, so lesson 2 with the film a.mp4 gets "2:a.mp4". The
  // position keeps two lessons apart that share a film. The player and tapLesson must use the same
  // string, or a tap could not find the running player.
  const videoId = `${currentIndex}:${currentLesson.videoUrl ?? ''}`
  const tapLesson = (index: number) => {
    // A tap on the lesson already open pauses or resumes its film. Any other index goes to the
    // bloc, which supplies the new current lesson through the course prop.
    if (index === currentIndex) players.playOrPauseIfPlayerExist(videoId)
    else bloc.showLesson(index)
  }
  // The film and the tabs are decided separately: the player depends on the lesson's address
  // alone, the tabs on isComplete. A lesson without a film draws its own navigation bar, because
  // the bar is otherwise part of the player's config.
  return (
    <VideoPlayerManager controller={players}>
      <LessonLayout
        isFullScreen={isFullScreen}
        player={
          currentLesson.videoUrl ? (
            <VideoPlayerWidget
              controller={controller}
              videoInfo={{ videoId, videoUrl: currentLesson.videoUrl }}
              config={{
                showNavigationBar: true,
                title,
                showPlayButton: true,
                showSeekBar: true,
                showSpeedButton: isFullScreen,
                showFullScreenButton: true,
                fit: 'contain',
                bottomBarHeight: 40,
              }}
            />
          ) : (
            <>
              <PMNavigationBar title={title} titleAlign="left" colorStyle="Black" transparent />
              <p className={styles.noFilm}>暂无视频</p>
            </>
          )
        }
      >
        {isComplete(detail) ? (
          <PMTabBarController
            pageList={[
              <CourseDescPage key="description" intro={detail.lessonIntro} />,
              <CourseCataloguePage
                key="catalogue"
                courseId={courseId}
                course={course}
                controller={controller}
                onTap={tapLesson}
              />,
            ]}
            tabTitleList={['课程介绍', '课程目录']}
            colorStyle="White"
            showBottomLine
          />
        ) : (
          <ViewStateEmpty
            onTap={() => unawaited(tellFailure(bloc.getData()), 'asking for a course again')}
          />
        )}
      </LessonLayout>
    </VideoPlayerManager>
  )
}

/** Shows the new speed in a toast, which is rotated like the film in full screen. */
function tellSpeed({ speedNotifier, fullScreenNotifier }: BQVideoPlayerUIController): void {
  const toast = buildQToast(`${decimalText(speedNotifier.value)}X`)
  // The turn is needed only when the film fills a phone whose screen is still upright; on a
  // landscape screen the toast already has the film's direction. Both values are read when the
  // speed changes, so a toast does not follow a later rotation.
  const isTurned = fullScreenNotifier.value && !isLandscape(phoneScreen.value)
  showQToastWidget(<div className={isTurned ? styles.turned : undefined}>{toast}</div>)
}
