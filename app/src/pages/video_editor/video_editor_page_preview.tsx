/*
 * Sizes the preview to the upright screen width and shifts it by the current videoLift. The same
 * width also goes into the project, where the subtitles are wrapped to it.
 */
import { useEffect, useLayoutEffect, useRef } from 'react'
import { adjustProject } from '#app/pages/video_editor/editing/edit_queue.ts'
import { wrapSubtitles } from '#app/pages/video_editor/project/edits/change_shape.ts'
import { videoLift } from '#app/pages/video_editor/text/subtitle_in_sight.ts'
import { VideoEditorPageStickerPreview } from '#app/pages/video_editor/text/video_editor_page_sticker_preview.tsx'
import styles from '#app/pages/video_editor/video_editor_page_preview.module.css'
import { VideoEditorVideoView } from '#app/pages/video_editor/video_editor_video_view.tsx'
import { useNotifier } from '#toolkit/notifier.ts'
import { phoneScreen, upright } from '#toolkit/screen.ts'
import { ignoreTaps } from '#toolkit/tap_guard.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** The video with its subtitles, as wide as the phone in portrait. */
export function VideoEditorPagePreview() {
  const { width } = upright(useNotifier(phoneScreen))
  const lift = useNotifier(videoLift)
  const preview = useRef<HTMLDivElement>(null)
  // The function that listen returns serves as the effect's cleanup. Taps on the preview are
  // ignored at each change of the lift, as the picture moves under the finger.
  useLayoutEffect(() => videoLift.listen(() => ignoreTaps(preview.current)), [])
  useEffect(() => {
    // Runs on mount and again whenever the width changes, since line breaks made for another width
    // would no longer fit.
    const wrapping = adjustProject((project) => wrapSubtitles(project, width))
    unawaited(wrapping, 'wrapping subtitles')
  }, [width])
  // The lift is negated because positive y points down: a lift of 120 gives "0 -120px" and moves
  // the preview up.
  return (
    <div ref={preview} className={styles.preview} style={{ width, translate: `0 ${-lift}px` }}>
      <VideoEditorVideoView aspectRatio={375 / 341}>
        <VideoEditorPageStickerPreview />
      </VideoEditorVideoView>
    </div>
  )
}
