/** The page for the cover of the open project: the user chooses its frame and its title. */

import { useEffect, useState } from 'react'
import { PMActionButton } from '#app/components/standard/standard_button_widget.tsx'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { LoggerPageObserver } from '#app/logger/logger_page_observer.tsx'
import { TimelineScroller } from '#app/pages/media/timeline_scroller.ts'
import { saveCover } from '#app/pages/video_editor/cover/cover.ts'
import { CoverBar } from '#app/pages/video_editor/cover/cover_bar.tsx'
import { CoverFrameStrip } from '#app/pages/video_editor/cover/cover_frame_strip.tsx'
import { CoverPreview } from '#app/pages/video_editor/cover/cover_preview.tsx'
import { hideFades } from '#app/pages/video_editor/cover/preview_without_fades.ts'
import styles from '#app/pages/video_editor/cover/video_editor_cover_page.module.css'
import { writeTitle } from '#app/pages/video_editor/cover/write_title.ts'
import { videoEditorPageState } from '#app/pages/video_editor/editing/editor_store.ts'
import { showMoment } from '#app/pages/video_editor/editing/preview_control.ts'
import { useEditorView } from '#app/pages/video_editor/editing/use_editor_view.ts'
import { coverTimeOf } from '#app/pages/video_editor/project/cover_moment.ts'
import { hasWords } from '#app/pages/video_editor/project/stickers/video_editor_sub_utils.ts'
import {
  changeCurrentTimeToTrue,
  realCurrentTime,
  totalDurationInUserTime,
} from '#app/pages/video_editor/project/video_editor_time.ts'
import { userTimeRange } from '#app/pages/video_editor/project/video_editor_time_range.ts'
import { VideoEditorSticker } from '#app/pages/video_editor/text/video_editor_sticker.tsx'
import { currentWidthPreSecond } from '#app/pages/video_editor/timeline/timeline_geometry.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { openCoverStyles } from '#app/routers/video_editor_pages.ts'
import { NoVideo } from '#app/service/video_player/no_video.tsx'
import { failureText } from '#app/utils/failure_text.ts'
import * as QLog from '#app/utils/q_log.ts'
import { appState, usePageLifecycle } from '#packages/page_lifecycle/index.ts'
import type { PMVideoSubtitleAssetModel } from '#proto/gen/saved_overlays_pb.js'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'
import { useDarkTop } from '#toolkit/dark_top.ts'
import { useRoute } from '#toolkit/navigator/use_route.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * The editor is a component of its own so that its state can be initialized from a project that is
 * certain to exist.
 */
export default function VideoEditorCoverPage() {
  const project = useEditorView(
    'VideoEditorCoverPage',
    ({ videoState }) => videoState.projectWrapper,
  )
  if (!project) return <NoVideo />
  return (
    <LoggerPageObserver pageName={LogConstant.kPageProductVideoEditCover}>
      <div className={styles.page}>
        <CoverEditor project={project} />
      </div>
    </LoggerPageObserver>
  )
}

/**
 * The scroller holds the chosen moment and the state holds the title. Both start from the stored
 * cover, and neither reaches the project before `save`, so closing the page drops them.
 */
function CoverEditor({ project }: { readonly project: VideoProjectWrapper }) {
  const { route, close } = useRoute()
  useDarkTop()
  // Read only when the page opens; later changes of the project do not replace what the user has
  // chosen here.
  const [title, setTitle] = useState(project.coverModel?.coverModelList[0])
  // Created once in a state initializer, since a new scroller for each render would lose the
  // position and run the effect below again.
  const [scroller] = useState(() => scrollerAtCover(project))
  const [isSaving, setIsSaving] = useState(false)
  // The function that `hideFades` returns is the cleanup, so the fades come back when this page is
  // removed. The effect stands before the next one so that their removal is requested before the
  // first frame is.
  useEffect(hideFades, [])
  useEffect(() => {
    // A range of length 0, as a cover is a single frame.
    const show = () => showMoment(userTimeRange(scroller.time, 0))
    show()
    const unlisten = scroller.listen(show)
    // A phone may have taken the picture away while the app was hidden, also from the page for the
    // title, which shows the same preview.
    const ignoreState = appState.listen((state) => {
      // The route stays in the list while the page for the title lies on top of this one. Once
      // this page has been closed, the preview is left alone.
      if (state === 'resumed' && appNavigator.routes.value.includes(route)) show()
    })
    return () => {
      unlisten()
      ignoreState()
    }
  }, [scroller, route])
  // While this page slides away, the preview belongs to the editor again.
  usePageLifecycle({ onStop: () => scroller.stop() })

  // Stores the chosen frame and title, then closes the page. On a failure the page stays open with
  // both choices intact, so the user can try again.
  const save = async () => {
    Logger.addClickEventLog(LogConstant.kAcitonClickVideoEditCoverDone)
    setIsSaving(true)
    // The strip may still be gliding; the moment has to stand still before it is read below.
    scroller.stop()
    try {
      // The scroller counts in the user's time, while the cover is stored in the time of the film.
      // `scrollerAtCover` converts the other way when the page opens.
      const { start: seconds } = changeCurrentTimeToTrue(scroller.time, project.trackAssets)
      await saveCover({ seconds, title })
      close()
    } catch (error) {
      QLog.e(`the cover cannot be saved: ${error}`, 'video_editor_page')
      showQToast(failureText(error, '操作失败，请重试'))
      // Only a failure enables the buttons again. After a success they stay disabled while the
      // page closes, so a second tap cannot save twice.
      setIsSaving(false)
    }
  }
  const chooseStyle = async () => {
    Logger.addClickEventLog(LogConstant.kAcitonClickVideoEditCoverStyle)
    const styled = await openCoverStyles(title)
    // Without a result the user has left the page and the title stays. A result whose title is
    // undefined means that it was removed, so the check is on `styled` and not on its title.
    if (styled) setTitle(styled.title)
  }
  // The edit is applied to the title that was tapped; leaving the text page without saving gives
  // no edit.
  const write = async (before: PMVideoSubtitleAssetModel) => {
    const edit = await writeTitle(before)
    if (edit) setTitle(edit(before))
  }
  return (
    <>
      <CoverBar
        title="封面"
        onClose={() => {
          Logger.addClickEventLog(LogConstant.kAcitonClickVideoEditCoverClose)
          close()
        }}
      >
        <PMActionButton
          height={26}
          width={52}
          fontWeight={400}
          title="保存"
          disable={isSaving}
          onPressed={() => unawaited(save(), 'saving the cover')}
        />
      </CoverBar>
      <CoverPreview>
        {(areaSize) =>
          title &&
          hasWords(title) && (
            <VideoEditorSticker
              sticker={title}
              areaSize={areaSize}
              isEditable={false}
              onEditText={() => unawaited(write(title), 'writing the title')}
            />
          )
        }
      </CoverPreview>
      <p className={styles.hint}>滑动选择封面</p>
      <CoverFrameStrip project={project} scroller={scroller} />
      <PMActionButton
        height={36}
        width={150}
        title="添加封面样式"
        disable={isSaving}
        onPressed={() => unawaited(chooseStyle(), 'styling the title')}
      />
    </>
  )
}

/**
 * Returns a scroller that stands at the stored cover. It takes the zoom of the editor's timeline,
 * so a second is as wide here as there. The jump comes last, when the scale and the length are
 * already those of the project.
 */
function scrollerAtCover(project: VideoProjectWrapper): TimelineScroller {
  const scroller = new TimelineScroller()
  scroller.setScale(currentWidthPreSecond(videoEditorPageState().currentVideoTimeUnit))
  scroller.setLength(totalDurationInUserTime(project).duration)
  scroller.jumpTo(realCurrentTime(coverTimeOf(project), project.trackAssets).start)
  return scroller
}
