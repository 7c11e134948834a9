/** The page of the video editor, for a new project of picked media or for a draft. */

import { useEffect, useEffectEvent, useRef } from 'react'
import * as LogConstant from '#app/logger/log_constant.ts'
import { LoggerPageObserver } from '#app/logger/logger_page_observer.tsx'
import { closeTopPanel } from '#app/pages/video_editor/editing/close_top_panel.ts'
import { openEditor, type ProjectSource } from '#app/pages/video_editor/editing/editor_session.ts'
import { videoEditorPageState } from '#app/pages/video_editor/editing/editor_store.ts'
import { exitPreview } from '#app/pages/video_editor/editing/leave_editor.ts'
import { isPlayingSegment } from '#app/pages/video_editor/editing/play_segment.ts'
import { playOrPauseVideo, showMoment } from '#app/pages/video_editor/editing/preview_control.ts'
import { VideoEditorContent } from '#app/pages/video_editor/video_editor_content.tsx'
import styles from '#app/pages/video_editor/video_editor_page.module.css'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { usePageLifecycle } from '#packages/page_lifecycle/index.ts'
import { useDarkTop } from '#toolkit/dark_top.ts'
import { useBackGuard, useRoute } from '#toolkit/navigator/use_route.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export default function VideoEditorPage(source: ProjectSource) {
  const { route, close } = useRoute()
  useDarkTop()
  const open = useEffectEvent(() => openEditor(source, close))
  useEffect(() => open(), [])

  useBackGuard(goBack)
  useEffect(() => {
    const handleKey = (event: KeyboardEvent) => {
      const { key, isComposing, target } = event
      const isHere = target === document.body || route.element?.contains(target as Node)
      const isCovered = route.element?.matches('[inert], [inert] *')
      if (key !== 'Escape' || isComposing || !isHere || isCovered) return
      // Otherwise the same key would also close the sheet that this may open.
      event.stopPropagation()
      unawaited(appNavigator.maybePop(), 'going back')
    }
    // In the capture phase, when an overlay that the same key closes still covers the page.
    window.addEventListener('keydown', handleKey, true)
    return () => window.removeEventListener('keydown', handleKey, true)
  }, [route])
  const playsOn = useRef(false)
  usePageLifecycle({
    onPause() {
      const { isPlaying } = videoEditorPageState()
      // A segment is not continued, since it would not stop at its end.
      playsOn.current = isPlaying && !isPlayingSegment()
      if (isPlaying) playOrPauseVideo(false)
    },
    onResume() {
      if (playsOn.current) playOrPauseVideo(true)
      // A phone may have taken the picture away while the app was hidden.
      else showMoment(videoEditorPageState().currentTime)
      playsOn.current = false
    },
  })

  return (
    <LoggerPageObserver pageName={LogConstant.kPageProductVideoEdit}>
      <div className={styles.page}>
        <VideoEditorContent />
      </div>
    </LoggerPageObserver>
  )
}

/** Closes the panel or the top sheet or, if none is open, asks whether to leave. */
function goBack(): boolean {
  if (!closeTopPanel()) exitPreview()
  return false
}
