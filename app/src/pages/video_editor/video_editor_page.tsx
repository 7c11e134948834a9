/** The video editor: a project of picked photos and films, or one of the drafts. */

import { useEffect, useEffectEvent, useRef } from 'react'
import * as LogConstant from '#app/logger/log_constant.ts'
import { LoggerPageObserver } from '#app/logger/logger_page_observer.tsx'
import { openEditor, type ProjectSource } from '#app/pages/video_editor/editing/editor_session.ts'
import { videoEditorPageState } from '#app/pages/video_editor/editing/editor_store.ts'
import { exitPreview } from '#app/pages/video_editor/editing/leave_editor.ts'
import { playOrPauseVideo } from '#app/pages/video_editor/editing/preview_control.ts'
import { VideoEditorContent } from '#app/pages/video_editor/video_editor_content.tsx'
import styles from '#app/pages/video_editor/video_editor_page.module.css'
import { usePageLifecycle } from '#packages/page_lifecycle/index.ts'
import { useBackGuard, useRoute } from '#toolkit/navigator/use_route.ts'

export default function VideoEditorPage(source: ProjectSource) {
  const { close } = useRoute()
  const open = useEffectEvent(() => openEditor(source, close))
  useEffect(() => open(), [])

  useBackGuard(askBeforeLeaving)
  const wasPlaying = useRef(false)
  usePageLifecycle({
    onPause() {
      wasPlaying.current = videoEditorPageState().isPlaying
      if (wasPlaying.current) playOrPauseVideo(false)
    },
    onResume() {
      if (wasPlaying.current) playOrPauseVideo(true)
      wasPlaying.current = false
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

function askBeforeLeaving(): boolean {
  exitPreview()
  return false
}
